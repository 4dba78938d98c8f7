/*
 * Fixes the coin amount of a pack when a test arrives or when it is first asked for without one.
 */
#include "abtest/services/PackLevelAbService.h"

#include "abtest/services/AbData.h"
#include "player/InventoryService.h"

namespace game {
static constexpr int DefaultPackLevelCoinReward = 50;
static int LastSeenPack() {
  return InventoryService::Instance().GetItemAmount(InventoryType::LastSeenPackId);
}

void PackLevelAbService::Initialize(const std::string& data) {
  _initialized = true;
  if (IsOneOf(data, {"", "control"})) return;
  const int amount = ParseAbData(data)["packLevelCoinReward"].Integer(DefaultPackLevelCoinReward);
  // Does nothing if the pack already has an amount, so the first one stays.
  _amounts.emplace(LastSeenPack(), amount);
  if (!_received) _received = amount;
}
int PackLevelAbService::GetPackLevelCoinAmount() {
  const int pack = LastSeenPack();
  if (const auto known = _amounts.find(pack); known != _amounts.end()) return known->second;
  if (_initialized) return _received.value_or(DefaultPackLevelCoinReward);
  // Stored, so that a test that starts later does not change the amount for this pack.
  return _amounts[pack] = DefaultPackLevelCoinReward;
}
}  // namespace game
