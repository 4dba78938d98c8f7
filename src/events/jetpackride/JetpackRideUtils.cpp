/*
 * Turns the total progress of the ride into places on the way up. GetClosestPassedCheckpoint walks
 * the targets from the ground, and other functions build on the index it finds.
 * GetRequiredProgressForCheckpoint goes the opposite way and sums the targets up to an index.
 */
#include "events/jetpackride/JetpackRideUtils.h"

#include <algorithm>

#include "database/dao/events/JetpackRideMetaDao.h"

namespace game {
int JetpackRideUtils::GetClosestPassedCheckpoint(const JetpackRideCheckpoints& checkpoints, int progress) {
  int passed = -1;
  for (const StepRewardData& checkpoint : checkpoints) {
    if (progress < checkpoint.Target) break;
    // What is left must shrink by the target just passed, as the next one counts from there. With
    // targets 5 and 8, progress 7 passes the first, leaves 2, and the result is 0.
    progress -= checkpoint.Target;
    ++passed;
  }
  return passed;
}
int JetpackRideUtils::GetRequiredProgressForCheckpoint(const JetpackRideCheckpoints& checkpoints, int index) {
  int required = 0;
  // For -1, the ground, the loop does not run and the sum is 0.
  for (int i = 0; i <= index; ++i) required += checkpoints.at(size_t(i)).Target;
  return required;
}
int JetpackRideUtils::GetRequiredProgressForClosestPassedCheckpoint(const JetpackRideCheckpoints& checkpoints,
                                                                    int progress) {
  return GetRequiredProgressForCheckpoint(checkpoints, GetClosestPassedCheckpoint(checkpoints, progress));
}
bool JetpackRideUtils::HasCompletedAllCheckpoints(const JetpackRideCheckpoints& checkpoints, int progress) {
  return GetClosestPassedCheckpoint(checkpoints, progress) + 1 == int(checkpoints.size());
}
bool JetpackRideUtils::IsOnCheckpoint(const JetpackRideCheckpoints& checkpoints, int progress) {
  return progress == GetRequiredProgressForClosestPassedCheckpoint(checkpoints, progress);
}
float JetpackRideUtils::GetCheckpointCompletionRatio(const JetpackRideCheckpoints& checkpoints, int progress) {
  const int passed = GetClosestPassedCheckpoint(checkpoints, progress);
  if (passed + 1 >= int(checkpoints.size())) return 1;
  // With targets 5 and 8, progress 7 gives (7 - 5) / 8 = 0.25.
  return float(progress - GetRequiredProgressForCheckpoint(checkpoints, passed)) /
         float(checkpoints[size_t(passed + 1)].Target);
}
int JetpackRideUtils::GetRewardCountWaitingForClaim(const JetpackRideMetaEntity& meta,
                                                    const JetpackRideCheckpoints& checkpoints) {
  int count = 0;
  for (int i = GetClosestPassedCheckpoint(checkpoints, meta.Progress); i >= 0; --i)
    count += !meta.IsCheckpointClaimed(i);
  return count;
}
float JetpackRideUtils::GetProgressAnimationSpeed(int checkpointCount) {
  // 1 for one checkpoint, 1.1 for two, and 1.3 for four or more.
  return 1 + 0.1f * float(std::clamp(checkpointCount - 1, 0, 3));
}
}  // namespace game
