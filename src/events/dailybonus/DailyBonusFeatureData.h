#pragma once
#include <string>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "events/rewards/ConditionalRewards.h"

namespace game {
// A reward that may lie on the board, and how often it does compared with the others.
struct DailyBonusReward {
  game::RewardData RewardData;
  int Weight = 0;  // 0 or less: drawn before all others
  bool operator==(const DailyBonusReward&) const = default;
};

// The rewards that may lie on the board while a condition is met.
struct DailyBonusDataConditionalOverrideModel {
  RewardConditionType ConditionType{};
  std::vector<DailyBonusReward> Rewards;
};

// How the server sets up the daily bonus.
struct DailyBonusFeatureData {
  explicit DailyBonusFeatureData(const std::string& json);

  // The rewards for the features that the player has now; empty if there are none.
  std::vector<DailyBonusReward> CurrentRewards() const;

  game::FeatureVariantData FeatureVariantData;
  // The dialog opens by itself at most DailyForceShowCap times a day, each time after the next number of tries at
  // levels. The last number repeats. Once that is used up, or if it has missed its turn, it comes after three more
  // tries, then after six, nine and so on, but only if home has no tile that leads to it. A cap of 0 means never.
  int DailyForceShowCap = 0;
  std::vector<int> ForceShowLevelTryIntervals;

 private:
  std::vector<DailyBonusDataConditionalOverrideModel> _dailyBonusDataConditionalOverrideModels;
  std::vector<ConditionalRewardPriority> _conditionalRewardPriorities;
};
}  // namespace game
