#include "gameplay/offers/EgoService.h"

#include <algorithm>
#include <array>

#include "gameplay/offers/EgoCountService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
// PENDING(abtest): the lists and switches of EgoCostAbService and EgoTimeAbService
constexpr std::array Costs{100, 200, 300};
constexpr std::array ExtraTimes{60, 60, 120, 180, 240, 300};
constexpr bool DoOffersRaiseEachOther = true;
constexpr int SpaceOfferExtraTime = 0;

constexpr std::array LightningRewards{0, 3, 6};

// The last one holds for all that come after it.
template <size_t Size>
int At(const std::array<int, Size>& steps, int step) {
  return steps[size_t(std::clamp(step, 0, int(Size) - 1))];
}
}  // namespace

int EgoService::GetCost(const Offer& offer) {
  return At(Costs, offer.PurchaseCount);
}
int EgoService::GetLightningBoosters(const Offer& offer) {
  return At(LightningRewards, std::min(offer.PurchaseCount, int(Costs.size()) - 1));
}
int EgoService::GetTimeOfferExtraTime() const {
  return At(ExtraTimes, EgoCountService::Instance().TimeEgoCount());
}
int EgoService::GetTimeOfferBaseTime() const {
  return ExtraTimes.front();
}
int EgoService::GetSpaceOfferExtraTime() const {
  return SpaceOfferExtraTime;
}

bool EgoService::TryPurchase(Offer& offer, Offer& other) {
  if (!InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, GetCost(offer))) return false;
  // PENDING(analytics): the change of the inventory, with the reason "TimeEGOPurchase" or "SpaceEGOPurchase"
  ++offer.PurchaseCount;
  ++offer.TrueUseCount;
  if (DoOffersRaiseEachOther) ++other.PurchaseCount;
  return true;
}
void EgoService::OverrideOfferPurchaseCounts(int timeCount, int spaceCount) {
  _time.PurchaseCount = timeCount;
  _space.PurchaseCount = spaceCount;
}
}  // namespace game
