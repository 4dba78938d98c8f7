#include "events/teambattle/TeamBattleEventData.h"

#include "events/standings/RankRewards.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
TeamBattleEventData::TeamBattleEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  ConditionalEventRewardData::Table teamRanks, playerRanks;
  for (const ServerJson& each : event["team_rank_rewards"].Elements()) {
    const ChestRewardData chest = RewardUtils::DeserializeChestRewardData(each);
    _chests.push_back(chest.ChestType >= 0 && chest.ChestType < ChestTypes ? chest.ChestType : -1);
    teamRanks.push_back(chest.Rewards);
  }
  for (const ServerJson& each : event["user_rank_rewards"].Elements())
    playerRanks.push_back({RewardUtils::DeserializeRewardData(each)});
  _teamRanks = {std::move(teamRanks),
                ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["team_conditional_rewards"])};
  _playerRanks = {std::move(playerRanks),
                  ConditionalRewardHelper::DeserializeSingleRewards(event["user_conditional_rewards"])};
  for (const ServerJson& segment : event["segments"].Elements()) _roads.emplace_back(segment);
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  UpdateRewards();
}
const PersonalRoad* TeamBattleEventData::Road(int segment) const {
  const bool isThere = segment >= 0 && size_t(segment) < _roads.size() && _roads[size_t(segment)].StepCount() > 0;
  return isThere ? &_roads[size_t(segment)] : nullptr;
}
std::vector<RewardData> TeamBattleEventData::TeamRankRewards(int rank) const {
  return RewardsOfRank(_teamRanks, rank);
}
std::vector<RewardData> TeamBattleEventData::PlayerRankRewards(int rank) const {
  return RewardsOfRank(_playerRanks, rank);
}
int TeamBattleEventData::ChestOf(int rank) const {
  return rank >= 1 && size_t(rank) <= _chests.size() ? _chests[size_t(rank - 1)] : -1;
}
void TeamBattleEventData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  _teamRanks.UpdateRewardData(condition);
  _playerRanks.UpdateRewardData(condition);
  for (PersonalRoad& road : _roads) road.UpdateRewards(condition);
}
}  // namespace game
