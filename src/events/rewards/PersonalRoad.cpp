#include "events/rewards/PersonalRoad.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
// If a step has no target, the road has no steps at all.
PersonalRoad::PersonalRoad(const ServerJson& json) {
  const auto steps = RewardUtils::DeserializeStepRewardData(json["steps"]);
  if (std::ranges::any_of(steps, [](const StepRewardData& step) { return step.Target < 1; })) return;
  ConditionalEventRewardData::Table rewards;
  for (const StepRewardData& step : steps) {
    _targets.push_back(step.Target);
    rewards.push_back(step.Rewards);
  }
  _rewards = {std::move(rewards),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(json["conditional_rewards"])};
}
std::vector<StepRewardData> PersonalRoad::Steps() const {
  std::vector<StepRewardData> steps;
  for (size_t i = 0; i < _targets.size(); ++i) {
    steps.emplace_back(_targets[i], _rewards.CurrentRewards().at(i));
    if (steps.back().Rewards.empty()) steps.back().Rewards.emplace_back();  // an override may take all away
  }
  return steps;
}
int PersonalRoad::CompletedSteps(int points) const {
  int64_t sum = 0;
  const auto open = std::ranges::find_if(_targets, [&](int target) { return (sum += target) > points; });
  return int(open - _targets.begin());
}
PersonalRoad::Place PersonalRoad::PlaceOf(int points) const {
  const int step = std::min(CompletedSteps(points), StepCount() - 1);
  return {step, int(std::min<int64_t>(points - ProgressOf(step), _targets.at(size_t(step))))};
}
int64_t PersonalRoad::ProgressOf(int steps) const {
  int64_t sum = 0;
  for (int i = 0; i < std::min(steps, StepCount()); ++i) sum += _targets[size_t(i)];
  return sum;
}
}  // namespace game
