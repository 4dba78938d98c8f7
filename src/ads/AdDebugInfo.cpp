#include <algorithm>

#include "abtest/UserSegmentationService.h"
#include "ads/AdConfigData.h"
#include "ads/AdService.h"
#include "ads/InterstitialAdController.h"
#include "analytics/attribution/CampaignTag.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/helpers/EnumName.h"
#include "player/InventoryUserTypeHelper.h"

template <>
struct engine::EnumNames<game::InterstitialAdController::LoadState> {
  static constexpr std::string_view Names[] = {"NotInitialized", "AdReady", "Loading", "WaitingRetry", "Idle"};
};

namespace game {
// Which kind of campaign has brought the player, as far as ads care.
static std::string TagOf(const std::string& campaign) {
  for (const CampaignTag& tag : Listed<CampaignTag>::All())
    if (tag.At != CampaignTag::Place::Rewarded && tag.Holds(campaign))
      return tag.At == CampaignTag::Place::AdEligible ? "ad-eligible" : "ad-exp";
  return "-";
}

static Payload Describe(const InterstitialAd& ad) {
  return Payload()
      .Add("AdEcpm", ad.Ecpm())
      .Add("AdPreviousEcpm", ad.StepData.PreviousEcpm)
      .Add("AdStepIncreaseCoefficient", ad.StepData.StepIncreaseCoefficient)
      .Add("AdStepIncreaseIndex", ad.StepData.StepIncreaseIndex)
      .Add("FunnelAdId", ad.Id)
      .Add("NetworkName", ad.Adapter)
      .Add("DspName", ad.DspName)
      .Add("AdValue", ad.Revenue)
      .Add("Latency", ad.Latency)
      .Add("ResponseTime", ad.ResponseTime)
      .Add("AdInfoCreativeId", ad.AdInfoCreativeId);
}

static Payload Describe(const AdRequestConfig& config) {
  std::vector<float> coefficients;
  std::vector<int> tryAmounts;
  for (const auto& step : config.Steps) {
    coefficients.push_back(step.Coefficient);
    tryAmounts.push_back(step.TryAmount);
  }
  return Payload().Add("StepIncreaseCoefficients", coefficients).Add("StepIncreaseTryAmounts", tryAmounts);
}

Payload AdService::GetDebugInfo() const {
  const auto& player = InventoryUserTypeHelper::Instance();
  const std::string campaign = UserPropertiesDao::Instance().DownloadedCampaignName();
  using LoadState = InterstitialAdController::LoadState;
  const LoadState state = _interstitials ? _interstitials->GetLoadState() : LoadState::NotInitialized;
  const bool isLoading = state == LoadState::Loading, isReady = state == LoadState::AdReady;
  Payload info;
  info.Add("SDKServiceState", _interstitials       ? "Initialized"
                              : _isLibraryStarting ? "Initializing"
                                                   : "NotInitialized")
      .Add("UserEligible", _isUserEligible)
      .Add("SdkInitialized", AdMediation::Instance().IsStarted())
      .Add("IsNoAdsPurchased", player.IsNoAdsPurchased())
      .Add("TotalPurchaseAmount", UserSegmentationService::Instance().TotalPurchaseAmount())
      .Add("IsUserPaid", player.UserTypePaid())
      .Add("UserTag", TagOf(campaign))
      .Add("CampaignName", campaign)
      .Add("IsAdLoading", isLoading)
      .Add("IsAdReady", isReady)
      .Add("AvailableAdCount", int(isReady))
      .Add("AdUnitStatus", isLoading ? "Loading"
                           : isReady ? "Valid"
                                     : "Invalid")
      .Add("LoadState", EnumText(state))
      .Add("HasAdConfig", bool(_config));
  if (_config) {
    const AdData& rules = _config->AdData;
    info.Add("IsAdEnabled", rules.AdEnabled)
        .Add("DisableAdsForPayer", rules.DisableAdsForPayer)
        .Add("PayerMinPurchaseAmount", rules.PayerMinPurchaseAmount)
        .Add("ShouldShowAdToPayer", IsAllowedToPayer())
        .Add("SessionStartCooldown", rules.SessionStartCooldown)
        .Add("AdIntervalCooldown", rules.AdIntervalCooldown)
        .Add("FirstAdCooldown", rules.FirstAdCooldown)
        .Add("TryFrequency", rules.FrequencyTry)
        .Add("WinFrequency", rules.FrequencyWin)
        .Add("FirstInterstitialLevel", rules.FirstInterstitialLevel)
        .Add("RestrictedCountries", _config->RestrictedCountries())
        .Add("RestrictedNetworks", _config->GetRestrictedNetworks())
        .Add("HasAdRequestConfig", rules.AdRequestConfig.has_value());
    if (rules.AdRequestConfig) info.Append(Describe(*rules.AdRequestConfig));
  }
  if (!_interstitials) return info;
  const auto& floor = _interstitials->BidFloor();
  const InterstitialAd* const ad = _interstitials->Ad();
  info.Add("AdUnitName", _interstitials->Unit().Name)
      .Add("AdUnitId", _interstitials->Unit().Id)
      .Add("FloorBasisEcpm", floor.PreviousEcpm())
      .Add("CurrentStep", floor.DescribeStep())
      .Add("CurrentTry", floor.DescribeTry())
      .Add("RetryCount", _interstitials->RetryCount())
      .Add("NextBidFloor", floor.DescribeBidFloor())
      .Add("LastSentBidFloor", _interstitials->SentBidFloor())
      .Add("HasAd", bool(ad));
  return ad ? info.Append(Describe(*ad)) : info;
}
}  // namespace game
