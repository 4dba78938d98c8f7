/*
 * Lets a dialog take its turn on the home screen's lane. The task waits until the loading view is
 * gone and no dialog is open, and only then calls the given function.
 */
#include "ui/flow/DialogFlowTask.h"

#include "foundation/scopes/Scenes.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
void DialogFlowTask::Register(MainSceneFlowTaskOrder order, std::function<void()> open) {
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  lane.Register(std::make_shared<DialogFlowTask>(order, std::move(open)), {});
}
Routine DialogFlowTask::BeforeRun() {
  // The player sees it come.
  while (Scenes::Instance().IsLoadingViewTaskRunning()) co_await NextFrame();
  // PENDING(mainscene): and until nobody holds MainSceneStateService.LogicLock
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
Routine DialogFlowTask::Run() {
  _open();
  // Waits for all dialogs, so one opened from the task's own dialog also holds up the lane.
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
}  // namespace game
