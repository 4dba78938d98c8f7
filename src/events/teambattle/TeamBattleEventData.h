#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/PersonalRoad.h"

namespace game {
// What the server says of a team battle: what each rank of a team pays to its members, what the ranks inside a team
// pay, and the road that each player walks for himself meanwhile.
class TeamBattleEventData {
 public:
  static constexpr int ChestTypes = 3;

  explicit TeamBattleEventData(const std::string& json);
  bool IsUsable() const { return !_roads.empty(); }

  const FeatureVariantData& Variant() const { return _variant; }
  // The road of a group of players; null if the battle has none for them.
  const PersonalRoad* Road(int segment) const;
  // From rank 1 on; other ranks get nothing.
  std::vector<RewardData> TeamRankRewards(int rank) const;
  std::vector<RewardData> PlayerRankRewards(int rank) const;
  // The chest, from 0, in which the rewards of a team's rank come; -1 if they come without one.
  int ChestOf(int rank) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  std::vector<int> _chests;
  ConditionalEventRewardData _teamRanks, _playerRanks;
  std::vector<PersonalRoad> _roads;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
