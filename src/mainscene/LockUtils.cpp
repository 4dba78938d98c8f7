#include "mainscene/LockUtils.h"

#include <algorithm>

#include "gameplay/input/GameplayInputService.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MenuInputService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
std::vector<LockHold> LockUtils::SafeLockInput(ServiceScopeType scene, bool alsoFlowTasks) {
  std::vector<LockHold> holds;
  if (scene == ServiceScopeType::GameplayScope) {
    holds.push_back(GameplayInputService::Instance().HoldInput());
    if (alsoFlowTasks) holds.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay).ConsumeLock.Hold());
  } else if (scene == ServiceScopeType::MainSceneScope) {
    holds.push_back(MenuInputService::Instance().HoldInput());
    std::ranges::move(MainSceneStateService::Instance().HoldAllButtons(), std::back_inserter(holds));
    if (alsoFlowTasks) {
      FlowTaskLane& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
      holds.push_back(lane.TaskLock.Hold());
      holds.push_back(lane.ConsumeLock.Hold());
    }
  }
  return holds;
}
}  // namespace game
