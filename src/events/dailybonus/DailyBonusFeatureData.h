#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// What may lie on the board, and how often it does beside the others.
struct DailyBonusReward {
  game::RewardData RewardData;
  int Weight = 0;  // 0 or less comes always
  bool operator==(const DailyBonusReward&) const = default;
};

// What may lie there while the player has certain features.
struct DailyBonusDataConditionalOverrideModel {
  RewardConditionType ConditionType{};
  std::vector<DailyBonusReward> Rewards;
};

// How the server sets up the daily bonus.
struct DailyBonusFeatureData {
  explicit DailyBonusFeatureData(const std::string& json);

  // Those that can be given and shown; empty where there are none for the features that the player has now.
  std::vector<DailyBonusReward> CurrentRewards() const;

  game::FeatureVariantData FeatureVariantData;
  // The dialog comes by itself that often a day at most, each time after so many tries at levels. The last number
  // repeats.
  int DailyForceShowCap = 0;
  std::vector<int> ForceShowLevelTryIntervals;

 private:
  std::vector<DailyBonusDataConditionalOverrideModel> _dailyBonusDataConditionalOverrideModels;
  std::vector<ConditionalRewardPriority> _conditionalRewardPriorities;
};
}  // namespace game
