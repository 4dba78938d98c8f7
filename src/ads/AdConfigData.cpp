/*
 * Turns the server's ad configuration into typed limits, request steps and lists of restricted
 * countries and networks. It also decides from a campaign's name whether its players are eligible
 * for ads or part of an ad experiment. The eligibility check parses the stored configuration anew
 * at each call, so it follows a changed one. The restrictions depend on the player's stored
 * location, which is read when they are asked for.
 */
#include "ads/AdConfigData.h"

#include <algorithm>

#include "analytics/attribution/CampaignTag.h"
#include "database/dao/GeneralDao.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
std::vector<std::string> ReadTexts(const ServerJson& list) {
  std::vector<std::string> texts;
  for (const ServerJson& element : list.Elements()) texts.push_back(element.Text());
  return texts;
}
bool Has(const std::vector<std::string>& texts, const std::string& text) {
  return std::ranges::find(texts, text) != texts.end();
}
std::string Country() {
  return GeneralDao::Instance().Location().value_or(LocationData()).IsoCode;
}

// Whether players whom this campaign has brought shall get ads.
bool IsCampaignAdEligible(const std::string& campaign) {
  const std::string configuration = KeyPrefsUtils::AdConfig();
  // Without a stored configuration the word "_adel" decides. With one only its keywords count, so
  // an empty list makes no campaign eligible.
  if (configuration.empty()) return campaign.find("_adel") != campaign.npos;
  return std::ranges::any_of(AdConfigData(configuration).AdEligibleKeywords,
                             [&](const std::string& word) { return campaign.find(word) != campaign.npos; });
}
bool IsCampaignAdExperiment(const std::string& campaign) {
  return campaign.find("_adexp") != campaign.npos;
}
const Listed<CampaignTag> Eligible{{CampaignTag::Place::AdEligible, "is_ad_eligible", IsCampaignAdEligible}};
const Listed<CampaignTag> Experiment{{CampaignTag::Place::AdExperiment, "is_rwd_adexp", IsCampaignAdExperiment}};
}  // namespace

// One invalid step discards the whole configuration, not just that step. A missing one gives
// nothing too, but without a warning.
std::optional<AdRequestConfig> AdRequestConfig::Parse(const ServerJson& json) {
  if (json.IsMissing()) return {};
  const auto coefficients = json["stepIncreaseCoefficients"].Elements();
  const auto tries = json["stepIncreaseTryAmounts"].Elements();
  AdRequestConfig config;
  for (size_t i = 0; i < coefficients.size(); ++i) {
    // A coefficient without a try amount gets 0 and fails the check below: coefficients 1.5 and
    // 1.2 with the single amount 3 are refused at index 1. Surplus try amounts are ignored.
    const Step step{float(coefficients[i].Number()), i < tries.size() ? tries[i].Integer() : 0};
    if (step.Coefficient <= 0 || step.TryAmount < 1) {
      LogManager::LogWarning(LogTag::Ads,
                             "Ad request config ignored. Reason: INVALID STEP VALUE at index {}. Config: {}", i,
                             json.ToJson());
      return {};
    }
    config.Steps.push_back(step);
  }
  return config;
}

// A limit that is no number lets no ad through, because 0 would mean that there is no limit.
static double ReadLimit(const ServerJson& limit) {
  // The clamp keeps the value within int, because AdData casts some limits and a cast from outside
  // that range is undefined: 1e12 becomes 2147483647.
  return limit.IsMissing() ? 0 : std::clamp<double>(limit.Number(INT_MAX), INT_MIN, INT_MAX);
}

AdData::AdData(const ServerJson& json)
    : AdEnabled(json["adEnabled"].Flag()),
      DisableAdsForPayer(json["disableAdsForPayer"].Flag()),
      PayerMinPurchaseAmount(int(std::clamp<double>(json["payerMinPurchaseAmount"].Number(), INT_MIN, INT_MAX))),
      FirstInterstitialLevel(int(ReadLimit(json["firstInterstitialLevel"]))),
      FrequencyTry(int(ReadLimit(json["frequencyTry"]))),
      FrequencyWin(int(ReadLimit(json["frequencyWin"]))),
      SessionStartCooldown(ReadLimit(json["sessionStartCooldown"])),
      AdIntervalCooldown(ReadLimit(json["adIntervalCooldown"])),
      FirstAdCooldown(ReadLimit(json["firstAdCooldown"])),
      AdRequestConfig(game::AdRequestConfig::Parse(json["adRequestConfig"])) {}

AdConfigData::AdConfigData(const std::string& text, const std::optional<ServerJson>& adData)
    : AdConfigData(ServerJson::Parse(text), adData) {}
// A given `adData` replaces the whole "adData" section and is not merged with it; the keywords and
// restrictions still come from `json`.
AdConfigData::AdConfigData(const ServerJson& json, const std::optional<ServerJson>& adData)
    : AdData(adData.value_or(json["adData"])),
      AdEligibleKeywords(ReadTexts(json["adEligibleKeywords"])),
      _restrictedCountries(ReadTexts(json["restrictedCountries"])),
      _restrictedNetworks(ReadTexts(json["restrictedNetworks"])) {
  for (const ServerJson& entry : json["restrictedNetworkForCountries"].Elements())
    _restrictedNetworkForCountries.push_back({entry["countryCode"].Text(), ReadTexts(entry["restrictedNetworks"])});
}

// A player whose country is not known is not restricted.
bool AdConfigData::IsCountryRestricted() const {
  const std::string country = Country();
  return !country.empty() && Has(_restrictedCountries, country);
}
// Joins the general list with that of the player's country, without adding a network twice: A and
// B with B and C give A, B and C.
std::vector<std::string> AdConfigData::GetRestrictedNetworks() const {
  std::vector<std::string> networks = _restrictedNetworks;
  const std::string country = Country();
  const auto found = std::ranges::find(_restrictedNetworkForCountries, country, &NetworksOfCountry::Country);
  // The check for an empty country keeps an entry without a country code from matching a player
  // without a known location.
  if (country.empty() || found == _restrictedNetworkForCountries.end()) return networks;
  for (const std::string& network : found->Networks)
    if (!Has(networks, network)) networks.push_back(network);
  return networks;
}
}  // namespace game
