#include "mainscene/flow/DialogFlowTask.h"

#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
void DialogFlowTask::Register(MainSceneFlowTaskOrder order, std::function<void()> open, DialogFlowRules rules) {
  auto& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  lane.Register(std::make_shared<DialogFlowTask>(order, std::move(open), std::move(rules)), {});
}
bool DialogFlowTask::IsAvailablePreCheck() {
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && (!_dialogRules.IsAvailable || _dialogRules.IsAvailable());
}
Routine DialogFlowTask::Run() {
  _open();
  while (DialogService::Instance().IsAnyActiveDialog() || (_dialogRules.IsStillBusy && _dialogRules.IsStillBusy()))
    co_await NextFrame();
}
}  // namespace game
