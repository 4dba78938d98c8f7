/*
 * Turns the event's JSON into segments, each with the targets of its chests, their rewards and the
 * rewards of the ranks. Rewards can have conditional alternatives: parsing stores them all, and
 * UpdateRewards then selects by the condition of highest priority. It can be called again when
 * conditions change. Readers get a segment through FindSegment, which holds back those that fail
 * IsUsable.
 */
#include "events/teamchest/TeamChestEventData.h"

#include <algorithm>

#include "events/standings/RankRewards.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "player/RewardUtils.h"

namespace game {
TeamChestEventData::Segment::Segment(const ServerJson& json) {
  ConditionalEventRewardData::Table chests, ranks;
  // Targets and rewards are added in the same pass, so one index fits both.
  for (const ServerJson& chest : json["chests"].Elements()) {
    _targets.push_back(chest["target"].Integer());
    chests.push_back(RewardUtils::DeserializeRewardsData(chest["rewards"]));
  }
  // A rank has a single reward, wrapped in a list because the table holds lists.
  for (const ServerJson& reward : json["ranking_rewards"].Elements())
    ranks.push_back({RewardUtils::DeserializeRewardData(reward)});
  _chests = {std::move(chests),
             ConditionalRewardHelper::DeserializeConditionalRewardDataList(json["conditional_chest_rewards"])};
  _ranks = {std::move(ranks), ConditionalRewardHelper::DeserializeSingleRewards(json["conditional_ranking_rewards"])};
}
bool TeamChestEventData::Segment::IsUsable() const {
  // Targets must rise strictly from a first one above 0: 10, 20, 30 passes, while 10, 20, 20 fails
  // because adjacent_find meets a pair that doesn't rise. The test for emptiness comes first, as
  // front() needs an element. The rewards checked are the current ones, so the result can change
  // with UpdateRewards.
  return !_targets.empty() && _targets.size() <= MostChests && _targets.front() > 0 &&
         std::ranges::adjacent_find(_targets, std::greater_equal()) == _targets.end() &&
         std::ranges::none_of(_chests.CurrentRewards(), &std::vector<RewardData>::empty);
}
std::vector<RewardData> TeamChestEventData::Segment::RankRewards(int rank) const {
  return RewardsOfRank(_ranks, rank);
}
void TeamChestEventData::Segment::UpdateRewards(RewardConditionType condition) {
  _chests.UpdateRewardData(condition);
  _ranks.UpdateRewardData(condition);
}

TeamChestEventData::TeamChestEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  for (const ServerJson& segment : event["segments"].Elements()) _segments.emplace_back(segment);
  if (_segments.empty()) {
    LogManager::LogWarning(LogTag::TeamChest, "Segmented client tried to initialize old non segmented data found: {0}",
                           json);
    // Without segments, the event itself is read as the one segment, with the same keys at its top
    // level.
    _segments.emplace_back(event);
    _isSegmented = false;
  }
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Has to come last, since it needs both the segments and the priorities.
  UpdateRewards();
}
// One usable segment is enough, so FindSegment can still return null for another index.
bool TeamChestEventData::IsUsable() const {
  return std::ranges::any_of(_segments, &Segment::IsUsable);
}
const TeamChestEventData::Segment* TeamChestEventData::FindSegment(int index) const {
  // Data without segments serves every index: 5 becomes 0. Otherwise an index that is negative or
  // too large gives null, and the range is checked before the element is touched.
  if (!_isSegmented) index = 0;
  const bool isThere = index >= 0 && size_t(index) < _segments.size() && _segments[size_t(index)].IsUsable();
  return isThere ? &_segments[size_t(index)] : nullptr;
}
void TeamChestEventData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  for (Segment& segment : _segments) segment.UpdateRewards(condition);
}
}  // namespace game
