#pragma once
#include "events/marathon/MarathonEventService.h"
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// Shows at home what the keys of the last level have brought. Later tasks wait until the bar stands still, and the
// rewards have come.
class MarathonProgressFlowTask final : public BaseMainSceneFlowTask {
 public:
  explicit MarathonProgressFlowTask(MarathonEventService::LevelResult level);
  bool ShouldLockButtons() override;
  Routine Run() override;

 private:
  void SetSpeedMultiplier(float multiplier) override;
  const MarathonEventService::LevelResult _level;
};
}  // namespace game
