#pragma once
#include <cstdint>
#include <vector>

#include "events/rewards/ConditionalRewards.h"

namespace game {
// The road that each player walks for himself in a race: steps with points to collect, and what they pay.
class PersonalRoad {
 public:
  explicit PersonalRoad(const ServerJson& json);

  // With the rewards that hold now. Each target counts from the step before.
  std::vector<StepRewardData> Steps() const;
  int StepCount() const { return int(_targets.size()); }
  // How many steps so many points complete.
  int CompletedSteps(int points) const;
  // The step that a number of points has come to, from 0, and how many of them count towards it. The last step stays
  // full.
  struct Place {
    int Step = 0, Points = 0;
  };
  Place PlaceOf(int points) const;
  // The points that the first `steps` steps take.
  int64_t ProgressOf(int steps) const;
  const ConditionalOverrides& Overrides() const { return _rewards.Overrides(); }
  void UpdateRewards(RewardConditionType condition) { _rewards.UpdateRewardData(condition); }

 private:
  std::vector<int> _targets;  // above 0
  ConditionalEventRewardData _rewards;
};
}  // namespace game
