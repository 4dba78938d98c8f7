#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// Shows the TeamTutorialDialog on the home screen. Later tasks wait until the player is back from the team page.
class TeamTutorialFlowTask final : public BaseMainSceneFlowTask {
 public:
  TeamTutorialFlowTask()
      : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::TeamTutorial,
                              {.ShouldListenMainSceneFlowButtonLockingSystem = false}) {}
  bool ShouldLockButtons() override { return true; }
  Routine Run() override;
};
}  // namespace game
