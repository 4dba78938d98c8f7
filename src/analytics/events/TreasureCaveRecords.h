#pragma once
#include <vector>

#include "analytics/FeatureVariantData.h"

namespace game {
// The treasure cave at the moment when something is told of it.
struct TreasureCaveInfo {
  int EventId = 0, TryCount = 0, SegmentIndex = 0, CurrentStep = -1;
  FeatureVariantData Variant{};
  // Its rules.
  int CooldownDurationToJoin = 0, TotalStepCount = 0, RewardAmount = 0;
  std::vector<int> LevelMultipliers{}, StepEliminationMultipliers{}, WinnerCounts{}, WinnerWeights{};
  std::vector<float> ItemChangeRatios{};
  bool IsPostPurchase = false;  // how levels are made easier: as after a purchase, or as for those who come back
};

namespace GameAnalytics {
// The server has let the player into a challenge.
void SendTreasureCaveJoinChallengeData(const TreasureCaveInfo& cave);
// A challenge is over; its step still stands.
void SendTreasureCaveResultData(const TreasureCaveInfo& cave);
// 0: join, 1: cooldown, 2: info or result with progress, 3: lost, 4: info or result without, and lost from home.
void SendTreasureCaveDialogOpenData(const TreasureCaveInfo& cave, int dialogType, bool isOpenedFromHome);
}  // namespace GameAnalytics
}  // namespace game
