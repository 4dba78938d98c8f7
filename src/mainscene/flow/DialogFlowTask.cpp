#include "mainscene/flow/DialogFlowTask.h"

#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static FlowTaskLane& Lane() {
  return FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
}
void DialogFlowTask::Register(MainSceneFlowTaskOrder order, std::function<void()> open, DialogFlowRules rules) {
  Lane().Register(std::make_shared<DialogFlowTask>(order, std::move(open), std::move(rules)), {});
}
void DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder order, std::function<void()> open,
                                  std::function<bool()> isAvailable) {
  DialogFlowRules rules{.IsAvailable = std::move(isAvailable)};
  Lane().Register(std::make_shared<DialogFlowTask>(order, std::move(open), std::move(rules)),
                  {.CheckAlreadyCompleted = false});
}
bool DialogFlowTask::IsAvailable() const {
  return !_dialogRules.IsAvailable || _dialogRules.IsAvailable();
}
bool DialogFlowTask::IsAvailablePreCheck() {
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && IsAvailable();
}
// The task may have waited for other dialogs, in which the player has already done what the popup is about.
Routine DialogFlowTask::Run() {
  if (!IsAvailable()) co_return;
  _open();
  while (DialogService::Instance().IsAnyActiveDialog() || (_dialogRules.IsStillBusy && _dialogRules.IsStillBusy()))
    co_await NextFrame();
}
}  // namespace game
