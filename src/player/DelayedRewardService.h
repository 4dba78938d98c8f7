#pragma once
#include <map>

#include "levels/session/ControllerInjectorBase.h"
#include "player/InventoryType.h"

namespace game {
// Rewards that the player owns already but has not seen arrive. Displays show what is owned less what is delayed, until
// the flying coins land and take it back here. Lasts for one level.
class DelayedRewardService final
    : public ControllerInjectorBase<DelayedRewardService, ServiceScopeType::ApplicationScope> {
 public:
  int GetDelayedRewardAmount(InventoryType type) const;
  // Grand coins count as coins.
  void IncreaseDelayedReward(InventoryType type, int amount) { Change(type, amount); }
  void DecreaseDelayedReward(InventoryType type, int amount) { Change(type, -amount); }
  void ClearDelayedReward(InventoryType type);

  void OnLevelStart() override { Reset(); }
  void Reset() override { _delayedRewards.clear(); }

  // Raised with the item and its new delayed amount.
  Event<InventoryType, int> OnDelayedRewardsChanged;

 private:
  void Change(InventoryType type, int by);
  std::map<InventoryType, int> _delayedRewards;
};
}  // namespace game
