#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What the server says of a duck race: how many levels each stage takes, and what it pays. If it names no stages, the
// race has four of our own.
class DiviVoriEventData {
 public:
  explicit DiviVoriEventData(const std::string& json);
  // Whether each stage takes some levels, and not too many.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // The longest race that the server may choose opponents for.
  int MaxPossibleStep() const { return _maxPossibleStep; }
  // Stages count from 0. All stages beyond the last one are like the last one.
  int LevelCount(int stage) const { return _levelCounts[Nearest(stage)]; }
  const std::vector<RewardData>& Rewards(int stage) const { return _rewards.CurrentRewards()[Nearest(stage)]; }
  // Picks the rewards anew. Some stages pay in things of features that not every player has.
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
