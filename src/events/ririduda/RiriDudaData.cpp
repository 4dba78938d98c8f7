/*
 * Reads the server's JSON of a star race into the lengths and chests of its stages. Both lists get
 * one entry for each stage in the same order, so one stage number, from 0, fits both.
 */
#include "events/ririduda/RiriDudaData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
RiriDudaData::RiriDudaData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  ConditionalEventRewardData::Table chests;
  for (const ServerJson& stage : event["stage_data"].Elements()) {
    // Minutes become seconds: 90 gives 5400.
    _durations.push_back(int64_t(stage["duration_mins"].Integer()) * 60);
    chests.push_back(RewardUtils::DeserializeChestRewardData(stage["reward"]).Rewards);
  }
  _rewards = {std::move(chests),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Needs the rewards and the priorities, so it comes after both are set.
  UpdateRewards();
  _firstEnterReward = {InventoryType::UnlimitedLife, event["first_enter_unlimited_life_reward_amount"].Integer()};
}

bool RiriDudaData::IsUsable() const {
  // all_of is true for an empty list, hence the first check.
  return !_durations.empty() && std::ranges::all_of(_durations, [](int64_t seconds) { return seconds > 0; });
}
void RiriDudaData::UpdateRewards() {
  _rewards.UpdateRewardData(ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities));
}
}  // namespace game
