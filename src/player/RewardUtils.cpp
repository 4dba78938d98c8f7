#include "player/RewardUtils.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryTypeUtil.h"

namespace game {
namespace {
constexpr int MostAmount = 100'000'000;  // of one reward, and of a sum

// Callers take the first reward without checking whether there is one.
std::vector<RewardData> OneAtLeast(std::vector<RewardData> rewards) {
  if (rewards.empty()) rewards.emplace_back();
  return rewards;
}
}  // namespace

RewardData RewardUtils::DeserializeRewardData(const ServerJson& json) {
  RewardData reward{InventoryType(json["reward_type"].Integer()), std::min(json["amount"].Integer(), MostAmount)};
  if (!reward.IsNothing() && InventoryTypeUtil::IsReward(reward.RewardType)) return reward;
  const bool isPlaceholder = json["reward_type"].Integer(-1) == 0 && reward.Amount == 0;  // of the season pass
  if (!isPlaceholder)
    LogManager::LogWarning(LogTag::Inventory, "The server has sent a reward that is none: {}", reward.ToString());
  reward.Amount = 0;
  return reward;
}
std::vector<RewardData> RewardUtils::DeserializeRewardsData(const ServerJson& json) {
  std::vector<RewardData> rewards;
  for (const ServerJson& reward : json.Elements()) rewards.push_back(DeserializeRewardData(reward));
  return rewards;
}
std::vector<StepRewardData> RewardUtils::DeserializeStepRewardData(const ServerJson& json) {
  std::vector<StepRewardData> steps;
  for (const ServerJson& step : json.Elements())
    steps.push_back({step["target"].Integer(), OneAtLeast(DeserializeRewardsData(step["rewards"]))});
  return steps;
}
ChestRewardData RewardUtils::DeserializeChestRewardData(const ServerJson& chest) {
  return {chest["chest_type"].Integer(), OneAtLeast(DeserializeRewardsData(chest["chest_rewards"]))};
}

std::string RewardUtils::ToJson(const RewardData& reward) {
  return fmt::format(R"({{"reward_type":{},"amount":{}}})", int(reward.RewardType), reward.Amount);
}
std::string RewardUtils::ToJsonArray(std::span<const RewardData> rewards) {
  std::string text;
  for (const RewardData& reward : rewards) text += (text.empty() ? "" : ",") + ToJson(reward);
  return "[" + text + "]";
}

std::vector<RewardData> RewardUtils::AggregateRewardDataList(std::span<const RewardData> rewards) {
  std::vector<RewardData> sums;
  for (const RewardData& reward : rewards) {
    if (reward.IsNothing()) continue;
    const auto known = std::ranges::find(sums, reward.RewardType, &RewardData::RewardType);
    if (known == sums.end())
      sums.push_back(reward);
    else
      known->Amount = std::min(known->Amount + reward.Amount, MostAmount);
  }
  return sums;
}
RewardData RewardUtils::TryCreateGrandCoinReward(const RewardData& reward) {
  if (reward.RewardType == InventoryType::Coin) return {InventoryType::GrandCoin, reward.Amount};
  LogManager::LogWarning(LogTag::Inventory, "ConvertToGrandCoin: Unsupported reward type {0}", int(reward.RewardType));
  return reward;
}
bool RewardUtils::DoesRewardListContainPackOrWildcard(std::span<const RewardData> rewards) {
  return std::ranges::any_of(rewards, InventoryTypeUtil::IsPackOrWildcard, &RewardData::RewardType);
}
}  // namespace game
