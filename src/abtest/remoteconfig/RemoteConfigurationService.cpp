/*
 * Spreads the key and value pairs of a ping's answer over the stores that features read. The
 * constructor subscribes to pings; OnRemoteConfigurationReceived gathers the pairs in a map and
 * then works in three steps: pairs of country lists, single values with a handler of their own,
 * and on/off switches whose rule IsOnFor decides for this player. A key that is absent leaves its
 * switch or single value alone, while the publisher's configuration falls back to cached data.
 */
#include "abtest/remoteconfig/RemoteConfigurationService.h"

#include <pingResponseMessage.pb.h>

#include <algorithm>
#include <map>

#include "analytics/GameAnalytics.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "backend/ServerNews.h"
#include "database/dao/GeneralDao.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"

namespace game {
namespace {
// If a key comes twice, the last value counts.
using Configuration = std::map<std::string, std::string, std::less<>>;
using Codes = std::vector<std::string>;

// Country codes. Reports an error and returns no value if the text is no list.
std::optional<Codes> ReadCodes(std::string_view whose, const std::string& text) {
  auto codes = JsonUtils::ParseJson(text);
  if (!codes)
    LogManager::ReportError(LogTag::RemoteConfig, "{} has errors while parsing iso code list str: {}", whose, text);
  return codes;
}
// Countries and regions of countries belong together: either both lists are stored or none. An absent one counts as
// empty.
void StoreCodes(std::string_view whose, const Configuration& configuration,
                const std::pair<const char*, const GeneralDao::Codes&> (&lists)[2]) {
  // Both texts are read before either is stored. If the second cannot be parsed, the function
  // returns with the first still unset, so countries and regions never come from different
  // answers.
  std::optional<Codes> read[2];
  for (int i = 0; i < 2; ++i) {
    const auto text = configuration.find(lists[i].first);
    read[i] = ReadCodes(whose, text == configuration.end() ? "" : text->second);
    if (!read[i]) return;
  }
  for (int i = 0; i < 2; ++i) lists[i].second.Set(*read[i]);
}

// These functions take over one value each. A value that is absent stays as it was.
void TakeUserGeneratedContent(const std::string& text) {
  if (const auto isOn = ParseBool(text)) return GeneralDao::Instance().UGCEnabled.Set(*isOn);
  LogManager::LogError(LogTag::RemoteConfig, "Failed to parse user generated content flag: {}", text);
}
void TakeVppaCountries(const std::string& text) {
  if (const auto codes = ReadCodes("VPPA Config Processor", text)) KeyPrefsUtils::VppaCountriesIsoCodeList.Set(*codes);
}
void TakeSupportTags(const std::string& text) {
  LogManager::LogInfo(LogTag::RemoteConfig, "Helpshift segment config received: {}", text);
  Codes names;
  // The test for blanks only drops empty pieces, as in "a,,b". A name that stays is stored just as
  // Split returns it.
  for (const auto name : Split(text, ","))
    if (!WithoutBlanks(name).empty()) names.emplace_back(name);
  KeyPrefsUtils::HelpshiftSegmentationTags.Set(names);
}
void TakeAdConfiguration(const std::string& text) {
  LogManager::LogInfo(LogTag::RemoteConfig, "Ad remote config processed.");
  // Must be compared before the new text is stored, or the two would always be equal. An unchanged
  // text still sends the tags if the campaign's name has changed.
  const bool isNew = KeyPrefsUtils::AdConfig() != text;
  KeyPrefsUtils::AdConfig.Set(text);
  auto& attribution = AppsFlyerService::Instance();
  if (isNew || attribution.IsCampaignNameChanged()) attribution.TrySendUserTagEvents();
}
constexpr std::string_view PublisherKit = "featureHelvixPubSdk";
void TakePublisherConfiguration(const std::string& text) {
  LogManager::LogInfo(LogTag::Helvix, "Helvix Analytics Config received: {}", text);
  HelvixAnalyticsService::Instance().SetRemoteConfigData(text);
}
void OnPublisherConfigurationMissing() {
  LogManager::LogInfo(LogTag::Helvix, "Failed to receive Helvix Analytics Config, using cached data if available.");
  HelvixAnalyticsService::Instance().TryLoadCachedConfigData();
}
// The handlers run in this order, not in the order of the server's list. Each one gets the raw
// text and does its own parsing.
constexpr std::pair<std::string_view, void (*)(const std::string&)> Values[] = {
    {"featureFlagUGC", TakeUserGeneratedContent},
    {"vppaCountriesIsoCodeListKey", TakeVppaCountries},
    {PublisherKit, TakePublisherConfiguration},
    {"helpshiftSegmentTags", TakeSupportTags},
    {Constants::CurrentPlatform == "ios" ? "adConfigIOS" : "adConfigAndroid", TakeAdConfiguration}};

// {"categories": [{"key": "DEFAULT", "value": "2,0,35"}, {"key": "CA", "value": "1"}]}
std::string FindRuleOfCountry(const std::string& text) {
  std::map<std::string, std::string> rules;
  for (const ServerJson& category : ServerJson::Parse(text)["categories"].Elements())
    rules[category["key"].Text()] = category["value"].Text();
  const auto location = GeneralDao::Instance().Location().value_or(LocationData());
  // The narrowest place wins: country with region, then country, then "DEFAULT". With the text
  // above, a player in "CA" whose region has no rule gets "1", and one in a country that is not
  // listed gets "2,0,35".
  for (const auto& place : {location.IsoCodeWithSubCode(), location.IsoCode, std::string("DEFAULT")})
    if (const auto rule = rules.find(place); rule != rules.end()) return rule->second;
  // An empty rule has no mode, so IsOnFor leaves the switch as it was.
  return {};
}

constexpr std::string_view AgeCheck = "ageApiDistributionValue_v2";
// A switch that is stored as a bool. With IsByCountry the server's value is a JSON document of
// rules by country, otherwise it is the rule itself. OnChanged is called after storing, and only
// if the value differs from the one before.
struct Switch {
  std::string_view Key;
  const KeyPreference<bool>& Stored;
  bool IsByCountry = false;
  void (*OnChanged)(bool isOn) = nullptr;
};
// `Way` is 0 for attribution through the game server, 1 for attribution through the SDK on the device.
template <int Way>
void TellAttributionChange(bool isOn) {
  GameAnalytics::Send(
      {.Name = "AppsflyerRemoteConfigChange", .Text1 = Way, .Text2 = isOn, .Data = JsonBaseWithLevelInfoData()});
}
// The SDK's switch says "disabled", so its callback turns the value round. Both attribution events
// thus report whether their way is on.
const Switch Switches[] = {{AgeCheck, KeyPrefsUtils::IsAgeVerificationEnabledByConfig, true},
                           {"enableAppsflyerS2SDistributionValue", KeyPrefsUtils::IsAppsflyerS2SEnabledByConfig, false,
                            TellAttributionChange<0>},
                           {"disableAppsflyerSDKDistributionValue", KeyPrefsUtils::IsAppsflyerSDKDisabledByConfig,
                            false, [](bool isDisabled) { TellAttributionChange<1>(!isDisabled); }},
                           {"webStoreDistributionValue", KeyPrefsUtils::IsWebStoreEnabledByConfig}};
}  // namespace

RemoteConfigurationService::RemoteConfigurationService() {
  const auto onPing = [this](const pb::PingResponseMessage& answer) {
    // An answer without remote configuration changes nothing and does not count as a failure, so
    // the cached publisher configuration is not loaded for it.
    if (answer.has_remoteconfigdata()) OnRemoteConfigurationReceived(answer.remoteconfigdata());
  };
  _pinged = ServerNews::Instance().PingStored.Subscribe({this, onPing}, PingOrder::RemoteConfiguration);
  _pingFailed = ServerNews::Instance().PingFailed.Subscribe([] {
    LogManager::LogWarning(LogTag::Backend, "Remote configuration failed to receive.");
    OnPublisherConfigurationMissing();
  });
}

void RemoteConfigurationService::OnRemoteConfigurationReceived(const pb::RemoteConfigData& data) {
  LogManager::LogInfo(LogTag::Backend, "Remote configuration received - {0}", ToText(data));
  Configuration configuration;
  for (const auto& datum : data.remoteconfigdatumlist()) configuration[datum.key()] = datum.value();

  auto& general = GeneralDao::Instance();
  // Each call is on its own: a list that cannot be read in one pair does not keep the other pair
  // from being stored.
  StoreCodes("Chat Disable Config Processor", configuration,
             {{"chatDisabledCountriesIsoCodeList", general.ChatDisabledCountriesIsoCodeList},
              {"chatDisabledCountriesIsoCodeWithSubCodeList", general.ChatDisabledCountriesIsoCodeWithSubCodeList}});
  StoreCodes("CcpaConfigProcessor", configuration,
             {{"ccpaEnabledIsoCodesList", general.CcpaEnabledIsoCodesList},
              {"ccpaEnabledIsoWithSubCodesList", general.CcpaEnabledIsoWithSubCodesList}});
  for (const auto& [key, take] : Values)
    if (const auto found = configuration.find(key); found != configuration.end()) take(found->second);
  // The answer came but says nothing about the publisher's kit. Unlike after a failed ping, events
  // are also given up here, once the cached configuration has been tried.
  if (!configuration.contains(PublisherKit)) {
    OnPublisherConfigurationMissing();
    HelvixAnalyticsService::Instance().ForgetEventsWithoutKit();
  }

  const int64_t userId = UserService::Instance().UserId();
  for (const auto& [key, stored, isByCountry, onChanged] : Switches) {
    const auto found = configuration.find(key);
    if (found == configuration.end()) continue;
    // Read before Set, because the old value is needed twice: as the result for a rule that cannot
    // be read, and to tell whether OnChanged is due.
    const bool wasOn = stored();
    const bool isOn = IsOnFor(userId, isByCountry ? FindRuleOfCountry(found->second) : found->second, wasOn);
    LogManager::LogInfo(LogTag::Legal, "Processing remote config for {}. IsEnabled: {}", key, isOn);
    stored.Set(isOn);
    if (isOn != wasOn && onChanged) onChanged(isOn);
  }
  // Set after the loop, so that whoever sees this flag finds the age switch already stored. The
  // key's presence is enough, even if its rule left the switch as it was.
  if (configuration.contains(AgeCheck)) KeyPrefsUtils::IsAgeApiRemoteConfigProcessed.Set(true);
}

bool RemoteConfigurationService::IsOnFor(int64_t userId, std::string_view rule, bool wasOn) {
  const auto parts = Split(rule, ",");
  // More than three parts give no mode, so even "1,0,0,0" leaves the switch as it was.
  const auto mode = parts.size() <= 3 ? ParseInt(parts[0]) : std::nullopt;
  if (mode == 0) return false;
  if (mode == 1) return true;
  const auto percentage = mode == 2 && parts.size() == 3 ? ParseInt(parts[2]) : std::nullopt;
  // With "2,0,35" a player whose id ends in 34 is on and one whose id ends in 35 is off. The id
  // alone decides, so the answer stays the same from ping to ping, and raising the percentage
  // keeps those who were already on. The middle part is not read.
  return percentage ? userId % 100 < *percentage : wasOn;
}
}  // namespace game
