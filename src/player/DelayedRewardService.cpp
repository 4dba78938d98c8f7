#include "player/DelayedRewardService.h"

#include <algorithm>

#include "foundation/logging/LogManager.h"

namespace game {
DelayedRewardHold& DelayedRewardHold::operator=(DelayedRewardHold&& other) noexcept {
  if (this == &other) return *this;
  Release();
  _service = std::move(other._service);
  _type = other._type;
  _amount = other._amount;
  return *this;
}
void DelayedRewardHold::Release() {
  const auto service = std::exchange(_service, {}).lock();
  const auto* scopes = ScopeManager::Find();  // null if a service has kept the hold until the game ends
  if (!service || !scopes || scopes->AreScopesClosing()) return;
  // Never more than is still held back, or counters would show more than the player has.
  const int share = _amount < 0 ? _amount : std::clamp(service->GetDelayedRewardAmount(_type), 0, _amount);
  if (share) service->DecreaseDelayedReward(_type, share);
}

int DelayedRewardService::GetDelayedRewardAmount(InventoryType type) const {
  const auto found = _delayedRewards.find(type);
  return found == _delayedRewards.end() ? 0 : found->second;
}

void DelayedRewardService::ClearDelayedReward(InventoryType type) {
  if (_delayedRewards.contains(type)) Change(type, -GetDelayedRewardAmount(type));
}

void DelayedRewardService::IncreaseDelayedRewards(std::span<const RewardData> rewards) {
  for (const RewardData& reward : rewards)
    if (!reward.IsNothing()) IncreaseDelayedReward(reward.RewardType, reward.Amount);
}
void DelayedRewardService::ClearDelayedRewards(std::span<const InventoryType> types) {
  for (const InventoryType type : types) ClearDelayedReward(type);
}

DelayedRewardHold DelayedRewardService::Hold(InventoryType type, int amount) {
  IncreaseDelayedReward(type, amount);
  return TakeOver(type, amount);
}
void DelayedRewardService::GiveBackAll() {
  for (const auto& [type, amount] : _delayedRewards)
    if (amount) ClearDelayedReward(type);
  Reset();
}
void DelayedRewardService::Reset() {
  _delayedRewards.clear();
  _level.reset(this, [](auto*) {});
}

void DelayedRewardService::Change(InventoryType type, int by) {
  type = CountedAs(type);
  const int old = GetDelayedRewardAmount(type), now = old + by;
  _delayedRewards[type] = now;
  LogManager::LogInfo(LogTag::Inventory,
                      "DelayedRewardService: Delayed reward for ID {} changed by. Old amount: {} New amount: {}",
                      int(type), old, now);
  OnDelayedRewardsChanged(type, now);
}
}  // namespace game
