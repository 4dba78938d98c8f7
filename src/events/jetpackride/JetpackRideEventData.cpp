/*
 * Reads the rewards of a ride from the server's JSON and holds two sets of them: the defaults as
 * they were sent, and the set in use, where conditional rewards replace some defaults. Lookups by
 * segment read only the set in use.
 */
#include "events/jetpackride/JetpackRideEventData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
JetpackRideEventData::JetpackRideEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  for (const ServerJson& segment : event["segments"].Elements()) {
    auto& checkpoints = _defaultSegments.emplace_back(RewardUtils::DeserializeStepRewardData(segment));
    // Surplus checkpoints are cut off, while a segment with too few is kept and makes IsUsable
    // false.
    if (checkpoints.size() > JetpackRideUtils::CheckpointCount) checkpoints.resize(JetpackRideUtils::CheckpointCount);
  }
  for (const ServerJson& segment : event["conditional_segmented_rewards"].Elements())
    _overrides.push_back(ConditionalRewardHelper::DeserializeConditionalRewardDataList(segment["conditional_rewards"]));
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  UpdateRewards();
}

bool JetpackRideEventData::IsUsable() const {
  // The tower draws a mark for each step, so there must not be too many.
  constexpr int mostSteps = 100;
  const auto isUsable = [](const JetpackRideCheckpoints& checkpoints) {
    return checkpoints.size() == JetpackRideUtils::CheckpointCount &&
           std::ranges::all_of(checkpoints, [](const StepRewardData& checkpoint) {
      return checkpoint.Target > 0 && checkpoint.Target <= mostSteps;
    });
  };
  return !_segments.empty() && std::ranges::all_of(_segments, isUsable);
}

// With three segments, 7 gives 2 and -1 gives 0. At least one segment must exist, as std::clamp
// needs an upper bound that is not below the lower one.
int JetpackRideEventData::NearestSegment(int segment) const {
  return std::clamp(segment, 0, int(_segments.size()) - 1);
}
const JetpackRideCheckpoints& JetpackRideEventData::Checkpoints(int segment) const {
  return _segments.at(size_t(NearestSegment(segment)));
}

// Starts from the defaults each time, so that a reward whose condition no longer holds falls back.
// Targets stay as they are.
void JetpackRideEventData::UpdateRewards() {
  _segments = _defaultSegments;
  for (size_t i = 0; i < std::min(_segments.size(), _overrides.size()); ++i)
    for (const auto& other : ConditionalRewardHelper::GetHighestPrioritizedRewardData(_priorities, _overrides[i]))
      if (other.TargetIndex >= 0 && other.TargetIndex < int(_segments[i].size()))
        _segments[i][size_t(other.TargetIndex)].Rewards = other.Rewards;
}
}  // namespace game
