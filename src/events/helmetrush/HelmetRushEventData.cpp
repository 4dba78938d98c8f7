/*
 * Reads the event's JSON into one marathon for each segment and a table of rewards by rank. Both
 * can depend on a condition, which UpdateRewards picks by priority. The constructor does this once
 * at its end, and it can be repeated later without parsing again.
 */
#include "events/helmetrush/HelmetRushEventData.h"

#include <algorithm>

#include "events/standings/RankRewards.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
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
  // Has to come last, as it needs the priorities, the ranks and the marathons.
  UpdateRewards();
}
// Either kind of reward is enough: an event without rank rewards still counts if one marathon has
// steps.
bool HelmetRushEventData::IsUsable() const {
  return !_rankRewards.CurrentRewards().empty() ||
         std::ranges::any_of(_marathons, [](const auto& marathon) { return marathon.StepCount() > 0; });
}
void HelmetRushEventData::UpdateRewards() {
  // One condition is used for ranks and marathons alike, so the two can't disagree.
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  _rankRewards.UpdateRewardData(condition);
  for (auto& marathon : _marathons) marathon.UpdateRewards(condition);
}

const PersonalRoad* HelmetRushEventData::Marathon(int segment) const {
  // With three segments, 0 to 2 are known. Any other number, or a segment without steps, gives
  // null, which callers must expect.
  const bool isKnown = segment >= 0 && size_t(segment) < _marathons.size();
  return isKnown && _marathons[size_t(segment)].StepCount() > 0 ? &_marathons[size_t(segment)] : nullptr;
}
std::vector<RewardData> HelmetRushEventData::RankRewards(int rank) const {
  return RewardsOfRank(_rankRewards, rank);
}
}  // namespace game
