#pragma once
#include <cstdint>

#include "analytics/FeatureVariantData.h"
#include "player/RewardData.h"

namespace game {
class ServerJson;

// The state of the space trip when analytics are told of it.
struct SpaceTripInfo {
  int EventId = 0, Segment = 0, LastClaimedStep = 0, TotalProgress = 0;
  FeatureVariantData Variant{};
  int StageTargetScore = 0;  // of the step after the last claimed one, or of the last step
  int BallCount = 0;
};
// One ball on the board.
struct SpaceTripShot {
  int SelectedMultiplier = 0, BumperHitCount = 0, BucketMultiplier = 0, Score = 0;
  int64_t DurationInSeconds = 0;
  float Force = 0;
};

namespace GameAnalytics {
// The player has joined. `segment` is the event's set-up for his segment.
void SendSpaceTripEnterData(const SpaceTripInfo& trip, const ServerJson& segment);
// The dialog with the board is opened, and closed.
void SendSpaceTripDialogOpenData(const SpaceTripInfo& trip);
void SendSpaceTripQuitData(const SpaceTripInfo& trip);
// A step is reached; the first is 1.
void SendSpaceTripClaimData(const SpaceTripInfo& trip, int step, int targetScore, const RewardData& reward);
// A ball has come to its end.
void SendSpaceTripProgressData(const SpaceTripInfo& trip, const SpaceTripShot& shot);
}  // namespace GameAnalytics
}  // namespace game
