#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What the server says of a duck race: how many levels each stage takes, and what it pays. Where it names no stages
// there are four of our own.
class DiviVoriEventData {
 public:
  explicit DiviVoriEventData(const std::string& json);
  // Each stage takes some levels.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // The longest race that the server may choose opponents for.
  int MaxPossibleStep() const { return _maxPossibleStep; }
  // Counted from 0. Beyond the last stage all are like that one.
  int LevelCount(int stage) const { return _levelCounts[Nearest(stage)]; }
  const std::vector<RewardData>& Rewards(int stage) const { return _rewards.CurrentRewards()[Nearest(stage)]; }
  // Some stages pay in things of features that not every player has.
  void UpdateRewards();

 private:
  size_t Nearest(int stage) const;

  FeatureVariantData _variant;
  std::vector<int> _levelCounts;
  ConditionalEventRewardData _rewards;
  std::vector<ConditionalRewardPriority> _priorities;
  int _maxPossibleStep = 0;
};
}  // namespace game
