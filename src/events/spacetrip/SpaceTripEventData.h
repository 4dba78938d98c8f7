#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"
#include "foundation/data/ServerJson.h"

namespace game {
// What the server has set up for one group of players: the steps of the trip, and what leftover balls are worth.
class SpaceTripSegmentData {
 public:
  explicit SpaceTripSegmentData(const ServerJson& segment);
  bool IsUsable() const;

  // Steps are counted from 0. Each has a target of its own, above 0.
  int StepCount() const { return int(_targets.size()); }
  int Target(int step) const { return _targets.at(size_t(step)); }
  const RewardData& Reward(int step) const { return _rewards.CurrentRewards().at(size_t(step)).front(); }
  int TotalPossibleProgress() const { return _totalPossibleProgress; }
  // What `ballCount` leftover balls are worth; nothing if they are too few. `isTripOver` tells whether all steps were
  // reached, or only the time is up.
  RewardData ExtraBallReward(int ballCount, bool isTripOver) const;

  // As the server has sent it.
  const ServerJson& Json() const { return _json; }

  void UpdateRewards(RewardConditionType condition) { _rewards.UpdateRewardData(condition); }

 private:
  struct ExtraBallRule {
    int MinBallCount;  // exclusive: the reward takes one ball more
    RewardData Reward;
  };
  static std::vector<ExtraBallRule> ReadRules(const ServerJson& rules);

  ServerJson _json;
  std::vector<int> _targets;
  int _totalPossibleProgress = 0;
  ConditionalEventRewardData _rewards;
  std::vector<ExtraBallRule> _timeFinishedRules, _stepsFinishedRules;
};

// What the server says of a space trip.
class SpaceTripEventData {
 public:
  explicit SpaceTripEventData(const std::string& json);
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Null for a number that the event does not have.
  const SpaceTripSegmentData* Segment(int index) const;
  // Some rewards change with the features that the player has.
  void UpdateRewards();

 private:
  FeatureVariantData _variant;
  std::vector<SpaceTripSegmentData> _segments;
  std::vector<ConditionalRewardPriority> _priorities;
};
}  // namespace game
