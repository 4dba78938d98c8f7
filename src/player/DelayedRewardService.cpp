#include "player/DelayedRewardService.h"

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
  if (service && _amount && !ScopeManager::Instance().AreScopesClosing())
    service->DecreaseDelayedReward(_type, _amount);
}

int DelayedRewardService::GetDelayedRewardAmount(InventoryType type) const {
  const auto found = _delayedRewards.find(type);
  return found == _delayedRewards.end() ? 0 : found->second;
}

void DelayedRewardService::ClearDelayedReward(InventoryType type) {
  if (_delayedRewards.contains(type)) Change(type, -GetDelayedRewardAmount(type));
}

// PENDING(shop): IncreaseDelayedReward for a reward record, and IncreaseDelayedRewards for several
void DelayedRewardService::ClearDelayedRewards(std::span<const InventoryType> types) {
  for (const InventoryType type : types) ClearDelayedReward(type);
}

DelayedRewardHold DelayedRewardService::Hold(InventoryType type, int amount) {
  IncreaseDelayedReward(type, amount);
  return TakeOver(type, amount);
}
void DelayedRewardService::Reset() {
  _delayedRewards.clear();
  _level.reset(this, [](auto*) {});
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
