#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// Shows at home what the keys of the last level have brought. Later tasks wait until the bar stands still, and the
// rewards have come.
class MarathonProgressFlowTask final : public BaseMainSceneFlowTask {
 public:
  explicit MarathonProgressFlowTask(int gainedKeys);
  bool ShouldLockButtons() override;
  Routine Run() override;

 private:
  void SetSpeedMultiplier(float multiplier) override;
  const int _gainedKeys;
};
}  // namespace game
