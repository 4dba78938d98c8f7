/*
 * Sells the two offers by moving each along a shared price list, one step per purchase. Prices and
 * times are fetched in ResetService and then kept, so it has to run before a cost is asked for.
 */
#include "gameplay/offers/EgoService.h"

#include <algorithm>

#include "analytics/InventoryRecords.h"
#include "player/InventoryService.h"

namespace game {
void EgoService::ResetService() {
  OverrideOfferPurchaseCounts(0, 0);
  _prices = EgoAbService::Instance().Prices();
  _times = EgoTimeAbService::Instance().Times();
}

int EgoService::GetCost(const Offer& offer) const {
  // Past the end of the list the last price stays: with three costs, a count of 5 reads index 2.
  // The list must not be empty.
  return _prices.Costs[std::min(size_t(offer.PurchaseCount), _prices.Costs.size() - 1)];
}
int EgoService::GetLightningBoosters(const Offer& offer) const {
  // The number of boosters stops growing when the price does.
  static constexpr int rewards[] = {0, 3, 6};
  return rewards[std::min({size_t(offer.PurchaseCount), _prices.Costs.size() - 1, size_t(2)})];
}

bool EgoService::TryPurchase(Offer& offer, Offer& other, const char* reason) {
  // Taken before the coins go, so that analytics gets the old inventory.
  const JsonInventory before;
  const int cost = GetCost(offer);
  if (!InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, cost)) return false;
  GameAnalytics::SendInventoryChangedData({reason}, InventoryType::Coin, -cost, before);
  ++offer.PurchaseCount;
  ++offer.TrueUseCount;
  if (_prices.RaiseEachOther) ++other.PurchaseCount;
  return true;
}
void EgoService::OverrideOfferPurchaseCounts(int timeCount, int spaceCount) {
  _time.PurchaseCount = timeCount;
  _space.PurchaseCount = spaceCount;
}
}  // namespace game
