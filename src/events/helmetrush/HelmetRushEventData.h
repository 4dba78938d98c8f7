#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
class ServerJson;

// The road that each player walks for himself beside the race: steps with helmets to collect, and what they pay.
class HelmetRushMarathonData {
 public:
  explicit HelmetRushMarathonData(const ServerJson& json);

  // With the rewards that hold now. Each target counts from the step before.
  std::vector<StepRewardData> Steps() const;
  int StepCount() const { return int(_targets.size()); }
  // How many steps so many helmets complete.
  int CompletedSteps(int helmets) const;
  // The step on which so many helmets stand, from 0, and how many of them count towards it. The last one stays full.
  struct Place {
    int Step = 0, Helmets = 0;
  };
  Place PlaceOf(int helmets) const;
  // The helmets that the first `steps` steps take.
  int64_t ProgressOf(int steps) const;
  void UpdateRewards(RewardConditionType condition) { _rewards.UpdateRewardData(condition); }

 private:
  std::vector<int> _targets;  // above 0
  ConditionalEventRewardData _rewards;
};

// What the server says of a helmet rush.
class HelmetRushEventData {
 public:
  explicit HelmetRushEventData(const std::string& json);
  // There is something to win.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Players who join now get a road.
  bool IsMarathonActive() const { return _isMarathonActive; }
  // That of a group of players. Null where there is none.
  const HelmetRushMarathonData* Marathon(int segment) const;
  // From rank 1 on. Other ranks get nothing.
  std::vector<RewardData> RankRewards(int rank) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  bool _isMarathonActive = false;
  std::vector<HelmetRushMarathonData> _marathons;
  ConditionalEventRewardData _rankRewards;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
