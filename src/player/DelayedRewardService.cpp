#include "player/DelayedRewardService.h"

#include "foundation/logging/LogManager.h"

namespace game {
int DelayedRewardService::GetDelayedRewardAmount(InventoryType type) const {
  const auto found = _delayedRewards.find(type);
  return found == _delayedRewards.end() ? 0 : found->second;
}

void DelayedRewardService::ClearDelayedReward(InventoryType type) {
  if (_delayedRewards.contains(type)) Change(type, -GetDelayedRewardAmount(type));
}

void DelayedRewardService::Change(InventoryType type, int by) {
  if (type == InventoryType::GrandCoin) type = InventoryType::Coin;
  const int old = GetDelayedRewardAmount(type), now = old + by;
  _delayedRewards[type] = now;
  LogManager::LogInfo(LogTag::Inventory,
                      "DelayedRewardService: Delayed reward for ID {} changed by. Old amount: {} New amount: {}",
                      int(type), old, now);
  OnDelayedRewardsChanged(type, now);
}
}  // namespace game
