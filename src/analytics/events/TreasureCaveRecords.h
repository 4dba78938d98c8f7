#pragma once
#include <vector>

#include "analytics/FeatureVariantData.h"

namespace game {
// The state of the treasure cave when analytics are told of it.
struct TreasureCaveInfo {
  int EventId = 0, TryCount = 0, SegmentIndex = 0, CurrentStep = -1;
  FeatureVariantData Variant{};
  // The rules of the event.
  int CooldownDurationToJoin = 0, TotalStepCount = 0, RewardAmount = 0;
  std::vector<int> LevelMultipliers{}, StepEliminationMultipliers{}, WinnerCounts{}, WinnerWeights{};
  std::vector<float> ItemChangeRatios{};
  bool IsPostPurchase = false;  // how levels are made easier: as after a purchase, or as for those who come back
};

namespace GameAnalytics {
// The server has let the player into a challenge.
void SendTreasureCaveJoinChallengeData(const TreasureCaveInfo& cave);
// A challenge is over. Send this before its step is reset.
void SendTreasureCaveResultData(const TreasureCaveInfo& cave);
// `dialogType` is 0: join, 1: cooldown, 2: info or result with new progress, 3: lost, 4: info or result without new
// progress.
void SendTreasureCaveDialogOpenData(const TreasureCaveInfo& cave, int dialogType, bool isOpenedFromHome);
}  // namespace GameAnalytics
}  // namespace game
