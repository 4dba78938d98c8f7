/*
 * Reads the server's JSON for a space trip into segments and answers what their steps and leftover
 * balls are worth. The event parses its segments and the reward priorities, then has each segment
 * choose its current rewards by the condition that ranks highest. UpdateRewards repeats that
 * choice later without parsing again. Construction does not reject bad data, so IsUsable has to be
 * asked separately.
 */
#include "events/spacetrip/SpaceTripEventData.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "player/RewardUtils.h"

namespace game {
SpaceTripSegmentData::SpaceTripSegmentData(const ServerJson& segment) : _json(segment) {
  ConditionalEventRewardData::Table rewards;
  for (const StepRewardData& step : RewardUtils::DeserializeStepRewardData(segment["steps"])) {
    // Targets and rewards grow together, because Target and Reward look up the same step number in
    // both.
    _targets.push_back(step.Target);
    rewards.push_back(step.Rewards);
  }
  _rewards = {std::move(rewards),
              ConditionalRewardHelper::DeserializeConditionalRewardDataList(segment["conditional_rewards"])};
  // Summed in 64 bits and then capped: targets of 2000000000 and 1000000000 give 2147483647
  // instead of overflowing.
  const int64_t total = std::accumulate(_targets.begin(), _targets.end(), int64_t(0));
  _totalPossibleProgress = int(std::min<int64_t>(total, INT32_MAX));
  const ServerJson extra = segment["extra_ball_rewards"];
  _timeFinishedRules = ReadRules(extra["time_finished"]);
  _stepsFinishedRules = ReadRules(extra["steps_finished"]);
}
std::vector<SpaceTripSegmentData::ExtraBallRule> SpaceTripSegmentData::ReadRules(const ServerJson& rules) {
  std::vector<ExtraBallRule> all;
  for (const ServerJson& rule : rules.Elements()) {
    const auto rewards = RewardUtils::DeserializeRewardsData(rule["rewards"]);
    // A rule without rewards is dropped, and of several rewards the first one counts. The server's
    // order is kept, which ExtraBallReward relies on.
    if (!rewards.empty()) all.push_back({rule["min_ball_count"].Integer(), rewards.front()});
  }
  return all;
}

bool SpaceTripSegmentData::IsUsable() const {
  return !_targets.empty() && std::ranges::all_of(_targets, [](int target) { return target > 0; });
}

RewardData SpaceTripSegmentData::ExtraBallReward(int ballCount, bool isTripOver) const {
  const auto& rules = isTripOver ? _stepsFinishedRules : _timeFinishedRules;
  // Searches from the back, so the last rule that fits wins; the rules must therefore come in
  // rising order of MinBallCount. With minimums 0, 5 and 10, a count of 10 fails the last rule and
  // gets the reward of the second, while 11 gets the third.
  const auto found = std::find_if(rules.rbegin(), rules.rend(),
                                  [ballCount](const ExtraBallRule& rule) { return rule.MinBallCount < ballCount; });
  return ballCount > 0 && found != rules.rend() ? found->Reward : RewardData();
}

SpaceTripEventData::SpaceTripEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  for (const ServerJson& segment : event["segments"].Elements()) _segments.emplace_back(segment);
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Has to follow the reading of both segments and priorities, as it uses the two together.
  UpdateRewards();
}
bool SpaceTripEventData::IsUsable() const {
  return !_segments.empty() && std::ranges::all_of(_segments, &SpaceTripSegmentData::IsUsable);
}
const SpaceTripSegmentData* SpaceTripEventData::Segment(int index) const {
  // The pointer leads into _segments, so it must not outlive this object.
  return index >= 0 && size_t(index) < _segments.size() ? &_segments[size_t(index)] : nullptr;
}
void SpaceTripEventData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  for (SpaceTripSegmentData& segment : _segments) segment.UpdateRewards(condition);
}
}  // namespace game
