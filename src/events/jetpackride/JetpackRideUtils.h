#pragma once
#include <vector>

#include "player/RewardData.h"

namespace game {
struct JetpackRideMetaEntity;

// The way up: the target of each checkpoint counts from the one below it.
using JetpackRideCheckpoints = std::vector<StepRewardData>;

// Progress is counted in steps from the ground. Checkpoints are counted from 0, and -1 stands for the ground.
class JetpackRideUtils {
 public:
  static constexpr int CheckpointCount = 10;

  static int GetClosestPassedCheckpoint(const JetpackRideCheckpoints& checkpoints, int progress);
  static int GetRequiredProgressForCheckpoint(const JetpackRideCheckpoints& checkpoints, int index);
  // The progress to which a lost level leads back.
  static int GetRequiredProgressForClosestPassedCheckpoint(const JetpackRideCheckpoints& checkpoints, int progress);
  static bool HasCompletedAllCheckpoints(const JetpackRideCheckpoints& checkpoints, int progress);
  // True on the ground as well.
  static bool IsOnCheckpoint(const JetpackRideCheckpoints& checkpoints, int progress);
  // How much of the way to the next checkpoint is done; 1 above the last one.
  static float GetCheckpointCompletionRatio(const JetpackRideCheckpoints& checkpoints, int progress);
  static int GetRewardCountWaitingForClaim(const JetpackRideMetaEntity& meta,
                                           const JetpackRideCheckpoints& checkpoints);
  // The pilot flies faster if he passes several checkpoints at once.
  static float GetProgressAnimationSpeed(int checkpointCount);
};
}  // namespace game
