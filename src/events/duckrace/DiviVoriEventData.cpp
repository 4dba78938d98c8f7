/*
 * Reads the stages of a race from JSON into two lists that run side by side, level counts and
 * rewards, so that one index from Nearest serves both. Bad level counts are kept while reading,
 * and IsUsable tells of them afterwards. UpdateRewards can be called again later, because the
 * conditional rewards and their priorities are kept.
 */
#include "events/duckrace/DiviVoriEventData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
static constexpr int LongestRace = 100;  // in levels

DiviVoriEventData::DiviVoriEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  _maxPossibleStep = std::clamp(event["max_possible_step"].Integer(), 0, LongestRace);

  ConditionalEventRewardData::Table rewards;
  const auto add = [&](int levelCount, std::vector<RewardData> stageRewards) {
    _levelCounts.push_back(levelCount);
    rewards.push_back(std::move(stageRewards));
  };
  for (const ServerJson& stage : event["stages"].Elements())
    add(stage["level_count"].Integer(), RewardUtils::DeserializeRewardsData(stage["rewards"]));
  if (_levelCounts.empty())
    for (const auto& [levelCount, coins] : {std::pair(5, 30), {7, 50}, {10, 100}, {10, 100}})
      add(levelCount, {{InventoryType::Coin, coins}});

  _rewards = {std::move(rewards),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Comes last, because it chooses by the priorities and works on the rewards, both set just
  // above.
  UpdateRewards();
}

bool DiviVoriEventData::IsUsable() const {
  return std::ranges::all_of(_levelCounts, [](int count) { return count > 0 && count <= LongestRace; });
}
void DiviVoriEventData::UpdateRewards() {
  _rewards.UpdateRewardData(ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities));
}
// Needs at least one stage, which the constructor sees to. With four stages, -1 gives 0 and 7
// gives 3.
size_t DiviVoriEventData::Nearest(int stage) const {
  return size_t(std::clamp(stage, 0, int(_levelCounts.size()) - 1));
}
}  // namespace game
