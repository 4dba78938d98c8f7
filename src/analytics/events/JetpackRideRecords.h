#pragma once
#include <span>
#include <vector>

#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game {
// The state of the jetpack ride when analytics are told of it.
struct JetpackRideInfo {
  int EventId = 0, Segment = 0, CurrentProgress = 0;
  int ClosestPassedCheckpoint = -1;  // the first is 0, -1 before it
  FeatureVariantData Variant{};
  std::vector<StepRewardData> Checkpoints{};
  bool ShouldForceClaim = false;
  bool IsActive = false;  // between its start and its end
};

namespace GameAnalytics {
void SendJetpackRideEnterData(const JetpackRideInfo& ride);
// The rewards of one checkpoint, which needs `requiredProgress`.
void SendJetpackRideClaimData(const JetpackRideInfo& ride, std::span<const RewardData> rewards, int checkpoint,
                              int requiredProgress);
// The player has claimed all remaining rewards at once.
void SendJetpackRideClaimAllData(const JetpackRideInfo& ride, std::span<const RewardData> rewards);
void SendJetpackRideIconClickData(const JetpackRideInfo& ride);
// Call this after each won or lost level of the ride, when the new progress is stored.
void SendJetpackRideProgressData(const JetpackRideInfo& ride);
}  // namespace GameAnalytics
}  // namespace game
