#pragma once
#include <vector>

#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "player/RewardData.h"

namespace game {
// Shows at home what the keys of the last level have brought. Later tasks wait until the bar stands still, and the
// rewards have come.
class MarathonProgressFlowTask final : public BaseMainSceneFlowTask {
 public:
  MarathonProgressFlowTask(int gainedKeys, std::vector<RewardData> rewards);
  bool ShouldLockButtons() override;
  Routine Run() override;

 private:
  void SetSpeedMultiplier(float multiplier) override;
  const int _gainedKeys;
  const std::vector<RewardData> _rewards;  // of the steps that they complete
};
}  // namespace game
