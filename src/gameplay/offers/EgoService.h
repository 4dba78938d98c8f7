#pragma once
#include "foundation/scopes/Service.h"

namespace game {
// What it costs to go on in a level that has run out of time or of room in the tray, and what comes with it. Both get
// dearer with each purchase in one try at the level.
class EgoService final : public Service<EgoService, ServiceScopeType::GameplayScope> {
 public:
  // Coins.
  int GetTimeOfferCost() const;
  int GetSpaceOfferCost() const;
  // Boosters that are thrown onto the board.
  int GetTimeOfferLightningBoosters() const;
  int GetSpaceOfferLightningBoosters() const;
  int GetTimeOfferExtraTime() const;

  // False, and nothing changes, when there are too few coins.
  bool TryPurchaseTimeOffer();
  bool TryPurchaseSpaceOffer();

  int TimeOfferPurchaseCount() const { return _timeOfferPurchaseCount; }
  int SpaceOfferPurchaseCount() const { return _spaceOfferPurchaseCount; }
  // Of a level that was left in the middle.
  void OverrideOfferPurchaseCounts(int timeCount, int spaceCount);
  void ResetService() { OverrideOfferPurchaseCounts(0, 0); }

 private:
  int _timeOfferPurchaseCount = 0, _spaceOfferPurchaseCount = 0;
};
}  // namespace game
