#include "events/helmetrush/HelmetRushEventData.h"

#include <algorithm>

#include "events/standings/RankRewards.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
// A road with a step that leads nowhere is none.
HelmetRushMarathonData::HelmetRushMarathonData(const ServerJson& json) {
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
std::vector<StepRewardData> HelmetRushMarathonData::Steps() const {
  std::vector<StepRewardData> steps;
  for (size_t i = 0; i < _targets.size(); ++i) {
    steps.emplace_back(_targets[i], _rewards.CurrentRewards().at(i));
    if (steps.back().Rewards.empty()) steps.back().Rewards.emplace_back();  // an override may take all away
  }
  return steps;
}
int HelmetRushMarathonData::CompletedSteps(int helmets) const {
  int64_t sum = 0;
  const auto open = std::ranges::find_if(_targets, [&](int target) { return (sum += target) > helmets; });
  return int(open - _targets.begin());
}
HelmetRushMarathonData::Place HelmetRushMarathonData::PlaceOf(int helmets) const {
  const int step = std::min(CompletedSteps(helmets), StepCount() - 1);
  return {step, int(std::min<int64_t>(helmets - ProgressOf(step), _targets.at(size_t(step))))};
}
int64_t HelmetRushMarathonData::ProgressOf(int steps) const {
  int64_t sum = 0;
  for (int i = 0; i < std::min(steps, StepCount()); ++i) sum += _targets[size_t(i)];
  return sum;
}

HelmetRushEventData::HelmetRushEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  _isMarathonActive = event["is_marathon_active"].Flag();
  for (const ServerJson& segment : event["segments"].Elements()) _marathons.emplace_back(segment);

  ConditionalEventRewardData::Table ranks;
  for (const ServerJson& rank : event["rank_rewards"].Elements())
    ranks.push_back(RewardUtils::DeserializeRewardsData(rank["rewards"]));
  _rankRewards = {std::move(ranks),
                  ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  UpdateRewards();
}
bool HelmetRushEventData::IsUsable() const {
  return !_rankRewards.CurrentRewards().empty() ||
         std::ranges::any_of(_marathons, [](const auto& marathon) { return marathon.StepCount() > 0; });
}
void HelmetRushEventData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  _rankRewards.UpdateRewardData(condition);
  for (auto& marathon : _marathons) marathon.UpdateRewards(condition);
}

const HelmetRushMarathonData* HelmetRushEventData::Marathon(int segment) const {
  const bool isKnown = segment >= 0 && size_t(segment) < _marathons.size();
  return isKnown && _marathons[size_t(segment)].StepCount() > 0 ? &_marathons[size_t(segment)] : nullptr;
}
std::vector<RewardData> HelmetRushEventData::RankRewards(int rank) const {
  return RewardsOfRank(_rankRewards, rank);
}
}  // namespace game
