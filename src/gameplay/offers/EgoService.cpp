#include "gameplay/offers/EgoService.h"

#include <algorithm>

#include "abtest/services/EgoAbService.h"
#include "abtest/services/EgoTimeAbService.h"
#include "analytics/InventoryRecords.h"
#include "player/InventoryService.h"

namespace game {
int EgoService::GetCost(const Offer& offer) {
  const auto& costs = EgoAbService::Instance().EgoCosts();
  return costs[std::min(size_t(offer.PurchaseCount), costs.size() - 1)];
}
int EgoService::GetLightningBoosters(const Offer& offer) {
  // They grow no longer than the price.
  static constexpr int rewards[] = {0, 3, 6};
  return rewards[std::min({size_t(offer.PurchaseCount), EgoAbService::Instance().EgoCosts().size() - 1, size_t(2)})];
}
int EgoService::GetTimeOfferExtraTime() const {
  return EgoTimeAbService::Instance().GetTimeEgoTime();
}
int EgoService::GetTimeOfferBaseTime() const {
  return EgoTimeAbService::Instance().GetTimeEgoBaseTime();
}
int EgoService::GetSpaceOfferExtraTime() const {
  return EgoTimeAbService::Instance().GetSpaceEgoTime();
}

bool EgoService::TryPurchase(Offer& offer, Offer& other, const char* reason) {
  const JsonInventory before;
  const int cost = GetCost(offer);
  if (!InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, cost)) return false;
  GameAnalytics::SendInventoryChangedData({reason}, InventoryType::Coin, -cost, before);
  ++offer.PurchaseCount;
  ++offer.TrueUseCount;
  if (EgoAbService::Instance().TimeSpaceCostInteraction()) ++other.PurchaseCount;
  return true;
}
void EgoService::OverrideOfferPurchaseCounts(int timeCount, int spaceCount) {
  _time.PurchaseCount = timeCount;
  _space.PurchaseCount = spaceCount;
}
}  // namespace game
