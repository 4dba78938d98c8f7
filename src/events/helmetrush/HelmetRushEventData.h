#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/PersonalRoad.h"

namespace game {
// What the server says of a helmet rush.
class HelmetRushEventData {
 public:
  explicit HelmetRushEventData(const std::string& json);
  // Whether there is something to win.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Whether players who join now get a road.
  bool IsMarathonActive() const { return _isMarathonActive; }
  // The road for a segment of players; null if there is none.
  const PersonalRoad* Marathon(int segment) const;
  // What a rank pays, from 1 on. Other ranks get nothing.
  std::vector<RewardData> RankRewards(int rank) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  bool _isMarathonActive = false;
  std::vector<PersonalRoad> _marathons;
  ConditionalEventRewardData _rankRewards;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
