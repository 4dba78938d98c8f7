#include <algorithm>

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

Payload AdService::GetDebugInfo() const {
  const auto& player = InventoryUserTypeHelper::Instance();
  const std::string campaign = UserPropertiesDao::Instance().DownloadedCampaignName();
  using LoadState = InterstitialAdController::LoadState;
  const LoadState state = _interstitials ? _interstitials->GetLoadState() : LoadState::NotInitialized;
  Payload info;
  info.Add("UserEligible", _isUserEligible)
      .Add("SdkInitialized", AdMediation::Instance().IsStarted())
      .Add("IsNoAdsPurchased", player.IsNoAdsPurchased())
      .Add("IsUserPaid", player.UserTypePaid())
      .Add("UserTag", TagOf(campaign))
      .Add("CampaignName", campaign)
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
  }
  if (!_interstitials) return info;
  const auto& floor = _interstitials->BidFloor();
  info.Add("FloorBasisEcpm", floor.PreviousEcpm())
      .Add("CurrentStep", floor.DescribeStep())
      .Add("CurrentTry", floor.DescribeTry())
      .Add("RetryCount", _interstitials->RetryCount())
      .Add("NextBidFloor", floor.GetBidFloor());
  if (const InterstitialAd* ad = _interstitials->Ad()) info.Add("Ad", ad->ToString()).Add("AdEcpm", ad->Ecpm());
  return info;
}
}  // namespace game
