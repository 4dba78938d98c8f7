#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"
#include "database/Property.h"
#include "foundation/app/Version.h"
#include "foundation/data/LocationData.h"
#include "foundation/helpers/JsonUtils.h"
#include "foundation/texts/TimeUtils.h"

namespace card::protobuf::messages {
class SeasonalLeaderboardData;
class UpdateVersions;
}  // namespace card::protobuf::messages

namespace game {
struct GeneralEntity {
  std::optional<int> Id{};
  std::string Key{};
  int64_t Value = 0;       // if the key holds a number
  std::string StrValue{};  // if it holds anything else
  static const TableOf<GeneralEntity> Table;
};

// What the device remembers for all its players. It can be read before the data of a player is open.
class GeneralDao final : public InGeneralData<GeneralDao, AutoIncrementDao<GeneralEntity>> {
  template <class T>
  using Property = TableProperty<T, GeneralDao>;

 public:
  // T is bool, int, int64_t, std::string, or a list of texts.
  template <class T>
  T GetValue(std::string_view key, T otherwise = {}) {
    const Row row = FindByKey(key);
    if (!row) return otherwise;
    if constexpr (std::same_as<T, bool>)
      return row->Value == 1;
    else if constexpr (std::integral<T>)
      return T(row->Value);
    else if constexpr (std::same_as<T, std::string>)
      return row->StrValue;
    else
      return JsonUtils::ParseJson(row->StrValue).value_or(otherwise);
  }
  template <class T>
  void SetValue(std::string_view key, const T& value) {
    if constexpr (std::integral<T>)
      Store(key, value, "");
    else if constexpr (std::same_as<T, std::string>)
      Store(key, 0, value);
    else
      Store(key, 0, JsonUtils::ConvertToJson(value));
  }
  bool HasKey(std::string_view key) { return bool(FindByKey(key)); }

  // CurrentUserId is the player whose data is open, or 0 if the server does not know him yet. OldUserId is the player
  // from before the last sign-in, who plays again after the sign-out.
  const Property<int64_t> CurrentUserId{this, "current_user"}, OldUserId{this, "old_user"};
  // The id that user 0 gets, as long as his file is being renamed. Otherwise 0.
  const Property<int64_t> GuestBecomes{this, "guest_becomes"};
  // The stage of the events about the first days after the installation: see AppsFlyerService::SendRetentionEvents.
  const Property<int> Retention{this, "days_retention"};
  // The device's clock minus the server's, in seconds.
  const Property<int64_t> ServerTimeDifference{this, "server_time_difference"};
  bool IsServerTimeDifferenceValueExist() { return HasKey("server_time_difference"); }
  // For login events: when the game was installed (in milliseconds), and on which device.
  const Property<std::string> CachedInstallDateForLogin{this, "af_installdate"};
  const Property<std::string> CachedDeviceIDForLogin{this, "af_deviceid"};
  const Property<bool> UGCEnabled{this, "ugc_enabled"};  // players can report all texts of others, not only chats
  const Property<bool> IsFullBanned{this, "is_full_banned"};

  // Countries, and regions of countries, with rules of their own.
  using Codes = Property<std::vector<std::string>>;
  const Codes ChatDisabledCountriesIsoCodeList{this, "chat_disabled_countries_iso_codes"};
  const Codes ChatDisabledCountriesIsoCodeWithSubCodeList{this, "chat_disabled_countries_iso_code_with_sub_codes"};
  const Codes CcpaEnabledIsoCodesList{this, "ccpa_enabled_iso_codes"};
  const Codes CcpaEnabledIsoWithSubCodesList{this, "ccpa_enabled_iso_with_sub_codes"};
  std::optional<LocationData> Location();
  void SetLocation(const std::optional<LocationData>& location);
  // Whether the player is in one of these countries or regions. False if his location is unknown.
  bool IsHere(const Codes& countries, const Codes& regions);
  bool IsTeamChatProhibited() {
    return IsHere(ChatDisabledCountriesIsoCodeList, ChatDisabledCountriesIsoCodeWithSubCodeList);
  }

  TimeUtils::Utc InstallDate();
  std::optional<Version> LastKnownVersion();  // the version that ran last
  void SetLastKnownVersion(const Version& version);
  TimeUtils::Utc SoftUpdateDialogLastSeenDate();  // 1970 if it was never shown
  void SetSoftUpdateDialogLastSeenDate(TimeUtils::Utc date);
  card::protobuf::messages::UpdateVersions UpdateVersions();  // if none are stored, rules that ask for no update
  void SetUpdateVersions(const card::protobuf::messages::UpdateVersions& rules);
  std::optional<card::protobuf::messages::SeasonalLeaderboardData> SeasonalLeaderboardData();
  void SetSeasonalLeaderboardData(const card::protobuf::messages::SeasonalLeaderboardData* data);  // null: none

  // Whether the player wants hints. It is kept in memory, because levels ask for it in every frame.
  bool HintEnabled();
  void SetHintEnabled(bool on);

  // `eventType` is the number of the event's type.
  bool DidShowEventTutorialBefore(int eventType);
  void SetEventTutorialAsShown(int eventType);
  // The first offer to go on with a lost level is free, once for each `egoType`. 0: out of time, 1: out of space.
  bool DidClaimFreeEgoBefore(int egoType);
  void SetFreeEgoAsClaimed(int egoType);

  std::optional<TimeUtils::Utc> LastLaunchDate();
  void SetLastLaunchDate(std::optional<TimeUtils::Utc> date);
  // Call this once for each start of the game, when the databases are open.
  void CalculateTimeSinceLastLaunch();
  // Empty at the first start, and never negative.
  std::optional<TimeUtils::Utc::duration> TimeSpanSinceLastLaunch() const { return _timeSpanSinceLastLaunch; }

 private:
  void Opened() override;
  // Old files may hold a key twice: the first one counts.
  Row FindByKey(std::string_view key);
  void Store(std::string_view key, int64_t value, std::string text);

  std::optional<TimeUtils::Utc::duration> _timeSpanSinceLastLaunch;
  std::optional<bool> _hintEnabled;
};

// The player's switches in the settings, which belong to the device.
class GeneralPreferences {
 public:
  static bool MusicEnabled() { return IsOn("music_state"); }
  static bool SfxEnabled() { return IsOn("sfx_state"); }
  static bool NotificationsEnabled() { return IsOn("notification_state", 0); }
  static bool HapticEnabled() { return IsOn("haptic_state"); }
  static bool TeamChatEnabled() { return IsOn("team_chat_state") && !GeneralDao::Instance().IsTeamChatProhibited(); }
  static bool HintEnabled() { return GeneralDao::Instance().HintEnabled(); }

  static void SetMusicEnabled(bool on) { Switch("music_state", on); }
  static void SetSfxEnabled(bool on) { Switch("sfx_state", on); }
  static void SetNotificationsEnabled(bool on) { Switch("notification_state", on); }
  static void SetHapticEnabled(bool on) { Switch("haptic_state", on); }
  static void SetTeamChatEnabled(bool on) { Switch("team_chat_state", on); }
  static void SetHintEnabled(bool on) { GeneralDao::Instance().SetHintEnabled(on); }

 private:
  static bool IsOn(const char* key, bool otherwise = true) { return GeneralDao::Instance().GetValue(key, otherwise); }
  static void Switch(const char* key, bool on) { GeneralDao::Instance().SetValue(key, on); }
};
}  // namespace game
