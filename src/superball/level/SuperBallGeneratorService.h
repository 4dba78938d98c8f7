#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
enum class ItemCollectType;

// Counts in a level how far the charger of the super ball is filled: matches fill it, and what is not yet a whole
// charge is slowly lost. Each whole charge is a ball. The charge that is shown follows, by one charge a second.
class SuperBallGeneratorService final : public Service<SuperBallGeneratorService, ServiceScopeType::GameplayScope> {
 public:
  // Called before each try at a level.
  void Initialize();
  void Step();

  // From 0 to 1.
  float CurrentCharge() const { return _currentCharge; }
  // Restores the charge of a level that was left in the middle, with the balls that it still owes.
  void OverrideCurrentCharge(float charge);
  // Called when the charger has thrown a ball.
  void OnBallThrown();

  Event<float> OnChargeUpdated;
  Event<> OnChargeFilled;  // for each whole charge
  Event<> OnUpdateCalled;  // at the end of each step

 private:
  void OnItemVisuallyCollected(int itemCount, ItemCollectType collectType);
  void IncreaseCharge(int itemCount);
  void Fill(float seconds);
  void Drain(float seconds);
  bool HasCaughtUp() const;
  void SetCurrentCharge(float charge);
  void Save() const;

  // The whole part of _totalCharge is the number of earned balls.
  float _totalCharge = 0, _currentCharge = 0;
  int _filledChargeCount = 0, _shownChargeCount = 0, _thrownCount = 0;
  Subscription _itemsCollected;
};
}  // namespace game
