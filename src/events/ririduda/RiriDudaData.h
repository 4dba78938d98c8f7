#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What the server says of a star race: how long its stages last, and what is in their chests.
class RiriDudaData {
 public:
  explicit RiriDudaData(const std::string& json);
  // Whether there are stages, and each takes some time.
  bool IsUsable() const;

  const FeatureVariantData& Variant() const { return _variant; }
  // Counted from 0.
  int LastStage() const { return int(_durations.size()) - 1; }
  int64_t DurationInSeconds(int stage) const { return _durations.at(size_t(stage)); }
  const std::vector<RewardData>& Rewards(int stage) const { return _rewards.CurrentRewards().at(size_t(stage)); }
  // Some chests change with the features that the player has.
  void UpdateRewards();
  // Free lives for whoever races for the first time. May be nothing.
  const RewardData& FirstEnterReward() const { return _firstEnterReward; }

 private:
  FeatureVariantData _variant;
  std::vector<int64_t> _durations;
  ConditionalEventRewardData _rewards;
  std::vector<ConditionalRewardPriority> _priorities;
  RewardData _firstEnterReward;
};
}  // namespace game
