/*
 * Queues a dialog as a task in the main scene's lane. The task waits until no dialog is open,
 * opens its own, and ends when all are closed again.
 */
#include "startup/flow/DialogFlowTask.h"

#include "startup/flow/FlowTaskService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
void DialogFlowTask::Register(MainSceneFlowTaskOrder order, std::function<void()> open) {
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  lane.Register(std::make_shared<DialogFlowTask>(order, std::move(open)), {});
}
Routine DialogFlowTask::BeforeRun() {
  return DialogService::Instance().WaitUntilAllDialogsClosed();
}
Routine DialogFlowTask::Run() {
  _open();
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
}  // namespace game
