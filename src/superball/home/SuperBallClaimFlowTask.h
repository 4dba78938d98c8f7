#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// The ring is full: the ball flies out of its tile, and into the play button.
class SuperBallClaimFlowTask final : public BaseMainSceneFlowTask {
 public:
  SuperBallClaimFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::SuperBallClaim) {}
  bool IsAvailablePreCheck() override;
  bool ShouldLockButtons() override { return true; }
  Routine Run() override;
  void OnRunCompleted() override;
};
}  // namespace game
