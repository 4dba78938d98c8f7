#pragma once
#include "abtest/services/EgoAbService.h"
#include "abtest/services/EgoTimeAbService.h"

namespace game {
// What has run out, as analytics counts it.
enum class EgoType { Space = 1, Time = 2 };

// What it costs to go on in a level that has run out of time or of room in the tray, and what comes with it. Each
// purchase in one try at the level makes both offers dearer, unless a test of the server keeps their prices apart.
class EgoService final : public Service<EgoService, ServiceScopeType::GameplayScope> {
 public:
  // Coins.
  int GetTimeOfferCost() const { return GetCost(_time); }
  int GetSpaceOfferCost() const { return GetCost(_space); }
  // Boosters that are thrown onto the board.
  int GetTimeOfferLightningBoosters() const { return GetLightningBoosters(_time); }
  int GetSpaceOfferLightningBoosters() const { return GetLightningBoosters(_space); }
  // Seconds. More for players who were offered time often and did not buy it.
  int GetTimeOfferExtraTime() const { return _times.WithTime(); }
  int GetTimeOfferBaseTime() const { return _times.Time.front(); }
  int GetSpaceOfferExtraTime() const { return _times.WithSpace(); }

  // False, and nothing changes, when there are too few coins.
  bool TryPurchaseTimeOffer() { return TryPurchase(_time, _space, "TimeEGOPurchase"); }
  bool TryPurchaseSpaceOffer() { return TryPurchase(_space, _time, "SpaceEGOPurchase"); }

  int TimeOfferPurchaseCount() const { return _time.PurchaseCount; }
  int SpaceOfferPurchaseCount() const { return _space.PurchaseCount; }
  // How many offers were really bought since the scene began, unlike the counts above, which set the price.
  int TimeOfferTrueUseCount() const { return _time.TrueUseCount; }
  int SpaceOfferTrueUseCount() const { return _space.TrueUseCount; }
  // For a resumed level.
  void OverrideOfferPurchaseCounts(int timeCount, int spaceCount);
  // Before each try at the level.
  void ResetService();

 private:
  struct Offer {
    int PurchaseCount = 0;  // the step of its price
    int TrueUseCount = 0;
  };
  int GetCost(const Offer& offer) const;
  int GetLightningBoosters(const Offer& offer) const;
  bool TryPurchase(Offer& offer, Offer& other, const char* reason);

  Offer _time, _space;
  // Both stay the same for the whole try, since a test of the server may begin while the player looks at an offer.
  EgoPrices _prices;
  EgoTimes _times;
};
}  // namespace game
