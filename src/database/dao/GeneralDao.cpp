/*
 * Keeps single values of the device's general data in one table, each row found by its key. Typed
 * getters and setters convert dates, versions, locations and protobuf messages to text and back,
 * and most getters turn a missing or unreadable text into a default or an empty result. Opening
 * the table records the install date once. The hint switch is also held in memory, and the time
 * since the last launch is worked out from the stored date before that date is replaced.
 */
#include "database/dao/GeneralDao.h"

#include <fmt/chrono.h>
#include <seasonalLeaderboardData.pb.h>
#include <updateVersions.pb.h>

#include <algorithm>

#include "database/StoredMessage.h"
#include "foundation/texts/TextForm.h"

namespace game {
using E = GeneralEntity;
const TableOf<E> E::Table{"general",
                          {{"id", &E::Id, CountedKey},
                           {"key", &E::Key},
                           {"value", &E::Value, "INTEGER"},
                           {"strValue", &E::StrValue, "TEXT"}}};

namespace {
constexpr auto InstallDateKey = "install_date", LastKnownVersionKey = "last_known_version",
               UpdateVersionsKey = "Update_version", SoftUpdateSeenKey = "soft_v_last_seen",
               LeaderboardKey = "seasonal_leaderboard_data", LocationKey = "location_data",
               LastLaunchKey = "last_launch_date", HintKey = "hint_state";

std::string SecondsText(TimeUtils::Utc time) {
  return fmt::to_string(TimeUtils::ToUnixTimeInSeconds(time));
}
}  // namespace

GeneralDao::Row GeneralDao::FindByKey(std::string_view key) {
  return SelectFirst("WHERE key=?", {std::string(key)});
}
// An existing row is reused with its id, so a key does not gain a second row. Number and text are
// both overwritten, whichever of them the caller cares about.
void GeneralDao::Store(std::string_view key, int64_t value, std::string text) {
  Row row = FindByKey(key);
  if (!row) row = std::make_shared<GeneralEntity>(std::nullopt, std::string(key));
  row->Value = value;
  row->StrValue = std::move(text);
  UpdateEntity(row);
}

void GeneralDao::Opened() {
  // The check keeps the first date, because this runs at each opening.
  if (!HasKey(InstallDateKey)) SetValue(InstallDateKey, SecondsText(Clock::Instance().UtcNow()));
}
// A missing or unreadable date counts as 0, the start of 1970.
TimeUtils::Utc GeneralDao::InstallDate() {
  return TimeUtils::FromUnixTimeInSeconds(ParseNumber<int64_t>(GetValue<std::string>(InstallDateKey)).value_or(0));
}

std::optional<LocationData> GeneralDao::Location() {
  return LocationData::ParseLocationData(GetValue<std::string>(LocationKey));
}
void GeneralDao::SetLocation(const std::optional<LocationData>& location) {
  SetValue(LocationKey, LocationData::ConvertToJson(location));
}
// Without a known location the answer is false and neither list is asked for. `regions` is called
// only if the country did not match.
bool GeneralDao::IsHere(const Codes& countries, const Codes& regions) {
  const auto location = Location();
  const auto has = [](const std::vector<std::string>& codes, const std::string& code) {
    return std::ranges::find(codes, code) != codes.end();
  };
  return location && (has(countries(), location->IsoCode) || has(regions(), location->IsoCodeWithSubCode()));
}

std::optional<Version> GeneralDao::LastKnownVersion() {
  return Version::Parse(GetValue<std::string>(LastKnownVersionKey));
}
void GeneralDao::SetLastKnownVersion(const Version& version) {
  SetValue(LastKnownVersionKey, version.ToString());
}

// Month first, as earlier versions wrote it.
TimeUtils::Utc GeneralDao::SoftUpdateDialogLastSeenDate() {
  int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0;
  const std::string text = GetValue<std::string>(SoftUpdateSeenKey);
  // If nothing is stored, the scan leaves all fields at 0, and month 0 fails the check below. The
  // text "03/09/2024 08:05:00" gives 9 March 2024, 08:05.
  std::sscanf(text.c_str(), "%2d/%2d/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second);
  using namespace std::chrono;
  const year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                            std::chrono::day(unsigned(day))};
  // This checks only the calendar date, so 02/30/2024 is refused too. The result is then the start
  // of 1970.
  if (!date.ok()) return {};
  return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}
void GeneralDao::SetSoftUpdateDialogLastSeenDate(TimeUtils::Utc date) {
  // Rounding down to seconds keeps fmt from printing a fraction after %S.
  SetValue(SoftUpdateSeenKey, fmt::format("{:%m/%d/%Y %H:%M:%S}", std::chrono::floor<std::chrono::seconds>(date)));
}

pb::UpdateVersions GeneralDao::UpdateVersions() {
  if (const auto stored = FromStoredText<pb::UpdateVersions>(GetValue<std::string>(UpdateVersionsKey))) return *stored;
  pb::UpdateVersions rules;
  // Without stored rules there is one forced and one soft rule, both for versions below 0.0.0,
  // which no ordinary version is.
  for (auto* rule : {rules.add_forcedupdateversions(), rules.add_softupdateversions()}) {
    rule->set_version("0.0.0");
    rule->set_comparator(pb::VersionComparator::LESS_THAN);
  }
  return rules;
}
void GeneralDao::SetUpdateVersions(const pb::UpdateVersions& rules) {
  SetValue(UpdateVersionsKey, ToStoredText(rules));
}
std::optional<pb::SeasonalLeaderboardData> GeneralDao::SeasonalLeaderboardData() {
  return FromStoredText<pb::SeasonalLeaderboardData>(GetValue<std::string>(LeaderboardKey));
}
void GeneralDao::SetSeasonalLeaderboardData(const pb::SeasonalLeaderboardData* data) {
  // Null replaces the stored text with an empty one; the key itself stays.
  SetValue(LeaderboardKey, data ? ToStoredText(*data) : std::string());
}

bool GeneralDao::HintEnabled() {
  // The table is read only on the first call, and a missing key counts as on. SetHintEnabled
  // changes both copies, so a write to this key that bypasses it would go unnoticed here.
  if (!_hintEnabled) _hintEnabled = GetValue(HintKey, true);
  return *_hintEnabled;
}
void GeneralDao::SetHintEnabled(bool on) {
  _hintEnabled = on;
  SetValue(HintKey, on);
}

bool GeneralDao::DidShowEventTutorialBefore(int eventType) {
  // Each event type has its own key, such as event_tutorial_3 for type 3. The setter must build
  // the same text.
  return GetValue<bool>(fmt::format("event_tutorial_{}", eventType));
}
void GeneralDao::SetEventTutorialAsShown(int eventType) {
  SetValue(fmt::format("event_tutorial_{}", eventType), true);
}
bool GeneralDao::DidClaimFreeEgoBefore(int egoType) {
  return GetValue<bool>(fmt::format("free_ego_{}", egoType));
}
void GeneralDao::SetFreeEgoAsClaimed(int egoType) {
  SetValue(fmt::format("free_ego_{}", egoType), true);
}

std::optional<TimeUtils::Utc> GeneralDao::LastLaunchDate() {
  const auto seconds = ParseNumber<int64_t>(GetValue<std::string>(LastLaunchKey));
  // The setter writes 0 for no date, so 0 is read back as none and not as 1970.
  if (!seconds || *seconds == 0) return {};
  return TimeUtils::FromUnixTimeInSeconds(*seconds);
}
void GeneralDao::SetLastLaunchDate(std::optional<TimeUtils::Utc> date) {
  SetValue(LastLaunchKey, date ? SecondsText(*date) : "0");
}
// Meant for one call per launch: it overwrites the stored date, so a second call would measure
// from the first.
void GeneralDao::CalculateTimeSinceLastLaunch() {
  const TimeUtils::Utc now = Clock::Instance().UtcNow();
  _timeSpanSinceLastLaunch.reset();
  if (const auto last = LastLaunchDate()) {
    // With a last launch at 1000 and now at 1600 the span is 600 seconds. If the clock was set
    // back to 900, it is 0 instead of -100.
    _timeSpanSinceLastLaunch = std::max(now - *last, TimeUtils::Utc::duration::zero());
    if (now < *last) LogManager::LogWarning(LogTag::Device, "System time is changed to past.");
  } else {
    LogManager::LogWarning(LogTag::Device, "Last launch date is not set yet.");
  }
  // This has to come after the old date was read above.
  SetLastLaunchDate(now);
}
}  // namespace game
