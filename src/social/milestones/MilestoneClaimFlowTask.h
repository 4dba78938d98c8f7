#pragma once
#include <vector>

#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "player/RewardData.h"

namespace game {
// Shows what a milestone has brought. Afterwards the frame flies to the player's profile, and the rewards to their
// counters.
class MilestoneClaimFlowTask final : public BaseMainSceneFlowTask {
 public:
  // `frameId` is 0 without a new frame.
  MilestoneClaimFlowTask(std::vector<RewardData> rewards, int frameId)
      : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::MilestoneClaim),
        _rewards(std::move(rewards)),
        _frameId(frameId) {}

  bool ShouldLockButtons() override { return true; }
  Routine Run() override;

 private:
  const std::vector<RewardData> _rewards;
  const int _frameId;
};
}  // namespace game
