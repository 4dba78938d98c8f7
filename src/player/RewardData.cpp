#include "player/RewardData.h"

#include <fmt/format.h>

#include "player/InventoryTypeUtil.h"

namespace game {
std::string_view RewardData::GetRewardName() const {
  return InventoryTypeUtil::GetRecordNames(RewardType).AsReward;
}
std::string RewardData::ToString() const {
  return fmt::format("{} x {}", int(RewardType), Amount);
}
std::string StepRewardData::ToString() const {
  std::string rewards;
  for (const RewardData& reward : Rewards) rewards += (rewards.empty() ? "" : " & ") + reward.ToString();
  return fmt::format("Target: {} | Rewards: {}", Target, rewards);
}
}  // namespace game
