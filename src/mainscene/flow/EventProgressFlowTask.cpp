#include "mainscene/flow/EventProgressFlowTask.h"

#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/MainSceneFlowService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
EventProgressFlowTask::EventProgressFlowTask(int progressAmount, MainSceneFlowTaskOrder order, DisplayType display)
    : BaseMainSceneFlowTask(order, RunsAnywhere), _progressAmount(progressAmount), _display(display) {
  FollowFlowSpeed();
}
bool EventProgressFlowTask::IsWaiting(MainSceneFlowTaskOrder order) {
  return bool(FlowTaskService::Instance()
                  .Lane(FlowTaskLaneType::MainScene)
                  .Find(int(order), {.Active = true, .Upcoming = true, .Running = true}));
}

EventDisplayBase* EventProgressFlowTask::TryGetEventDisplay() const {
  const auto* displays = MenuDisplayService::Find();
  return displays ? displays->FindDisplay<EventDisplayBase>(_display) : nullptr;
}
bool EventProgressFlowTask::ShouldLockButtons() {
  EventDisplayBase* const display = TryGetEventDisplay();
  return display && display->IsReadyToClaim();
}
void EventProgressFlowTask::SetSpeedMultiplier(float multiplier) {
  BaseMainSceneFlowTask::SetSpeedMultiplier(multiplier);
  if (EventDisplayBase* const display = TryGetEventDisplay()) display->SetSpeedMultiplier(multiplier);
}

Routine EventProgressFlowTask::Run() {
  EventDisplayBase* const display = TryGetEventDisplay();
  if (!display) co_return;
  const float duration = display->PlayCollectSequence(_progressAmount);
  MainSceneFlowService::Instance().InformProgressAnimationWillEndIn(duration);
  co_await RunProgressFlow(display, duration);
}
Routine EventProgressFlowTask::RunProgressFlow(Ref<EventDisplayBase>, float) {
  co_await WaitForSecondsWithTimeMultiplier(DefaultWaitTime);
}
}  // namespace game
