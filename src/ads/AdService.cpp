#include "ads/AdService.h"

namespace game {
// PENDING(ads): nobody gets ads yet. Whoever shows them asks MaxGateway, and holds Scenes.Cover as long as one is open
bool AdService::TryShowInterstitialAd(const std::string&, const Callback<AdResult>&) {
  return false;
}
bool AdService::CanShowAdForUser() const {
  return false;
}
bool AdService::UserEligibleToShowOfferButSdkNotInitialized() const {
  return false;
}
}  // namespace game
