#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// Shows the TeamTutorialDialog at home. What comes after it waits until the player is back from the teams.
class TeamTutorialFlowTask final : public BaseMainSceneFlowTask {
 public:
  TeamTutorialFlowTask()
      : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::TeamTutorial,
                              {.ShouldListenMainSceneFlowButtonLockingSystem = false}) {}
  bool ShouldLockButtons() override { return true; }
  Routine Run() override;
};
}  // namespace game
