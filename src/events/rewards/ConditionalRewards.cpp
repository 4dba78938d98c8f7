#include "events/rewards/ConditionalRewards.h"

#include <algorithm>
#include <climits>

#include "events/rewards/RewardConditions.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
using enum RewardConditionType;

void ConditionalEventRewardData::UpdateRewardData(RewardConditionType condition) {
  _currentRewards = _defaultRewards;
  if (condition == NonConditional) return;
  for (const auto& each : _overrideModels)
    if (each.ConditionType == condition && !each.Rewards.empty() && each.TargetIndex >= 0 &&
        each.TargetIndex < int(_currentRewards.size()))
      _currentRewards[size_t(each.TargetIndex)] = each.Rewards;
}

ConditionalOverrides ConditionalRewardHelper::DeserializeConditionalRewardDataList(const ServerJson& json) {
  ConditionalOverrides overrides;
  for (const ServerJson& each : json.Elements())
    overrides.push_back({.ConditionType = RewardConditionType(each["condition_type"].Integer()),
                         .Rewards = RewardUtils::DeserializeRewardsData(each["rewards"]),
                         .TargetIndex = std::max(each["target_step"].Integer(), -1) - 1,
                         .ChestIndex = each["chest_type"].Integer()});
  return overrides;
}
ConditionalOverrides ConditionalRewardHelper::DeserializeSingleRewards(const ServerJson& json) {
  auto overrides = DeserializeConditionalRewardDataList(json);
  for (auto& each : overrides) each.Rewards.resize(std::min<size_t>(each.Rewards.size(), 1));
  return overrides;
}
std::vector<ConditionalRewardPriority> ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(
    const ServerJson& json) {
  std::vector<ConditionalRewardPriority> priorities;
  for (const ServerJson& each : json.Elements())
    priorities.push_back({RewardConditionType(each["condition_type"].Integer()), each["priority"].Integer()});
  return priorities;
}

bool ConditionalRewardHelper::IsConditionMet(RewardConditionType condition) {
  const auto& now = RewardConditions::Instance();
  switch (condition) {
    case NonConditional:
      return true;
    case Collection:
      return now.CanShowPacks();
    case Merge:
      return now.CanShowEnergy();
    case CollectionAndMerge:
      return now.CanShowEnergy() && now.CanShowPacks();
  }
  return false;
}

static const ConditionalRewardPriority* Highest(const std::vector<ConditionalRewardPriority>& priorities) {
  const ConditionalRewardPriority* highest = nullptr;
  for (const auto& each : priorities)
    if (each.Priority > (highest ? highest->Priority : INT_MIN) &&
        ConditionalRewardHelper::IsConditionMet(each.ConditionType))
      highest = &each;
  return highest;
}
RewardConditionType ConditionalRewardHelper::GetHighestPrioritizedConditionType(
    const std::vector<ConditionalRewardPriority>& priorities) {
  const auto* highest = Highest(priorities);
  return highest ? highest->ConditionType : NonConditional;
}
ConditionalOverrides ConditionalRewardHelper::GetHighestPrioritizedRewardData(
    const std::vector<ConditionalRewardPriority>& priorities, const ConditionalOverrides& overrides) {
  ConditionalOverrides chosen;
  if (const auto* highest = Highest(priorities))
    std::ranges::copy_if(overrides, std::back_inserter(chosen),
                         [&](const auto& each) { return each.ConditionType == highest->ConditionType; });
  return chosen;
}
}  // namespace game
