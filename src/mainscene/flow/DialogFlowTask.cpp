#include "mainscene/flow/DialogFlowTask.h"

#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
void DialogFlowTask::Register(MainSceneFlowTaskOrder order, std::function<void()> open, DialogFlowRules rules) {
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  lane.Register(std::make_shared<DialogFlowTask>(order, std::move(open), std::move(rules)), {});
}
bool DialogFlowTask::IsAvailable() const {
  return !_dialogRules.IsAvailable || _dialogRules.IsAvailable();
}
bool DialogFlowTask::IsAvailablePreCheck() {
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && IsAvailable();
}
// The player may have done by himself, in the dialogs for which it waited, what the popup is about.
Routine DialogFlowTask::Run() {
  if (!IsAvailable()) co_return;
  _open();
  while (DialogService::Instance().IsAnyActiveDialog() || (_dialogRules.IsStillBusy && _dialogRules.IsStillBusy()))
    co_await NextFrame();
}
}  // namespace game
