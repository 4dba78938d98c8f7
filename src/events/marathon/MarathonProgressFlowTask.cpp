#include "events/marathon/MarathonProgressFlowTask.h"

#include "events/marathon/MarathonEventDisplay.h"
#include "events/marathon/MarathonEventService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static MarathonEventDisplay* Display() {
  const auto* displays = MenuDisplayService::Find();
  return displays ? displays->FindDisplay<MarathonEventDisplay>(DisplayType::KeyChallenge) : nullptr;
}

MarathonProgressFlowTask::MarathonProgressFlowTask(int gainedKeys)
    : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::MarathonProgress, RunsAnywhere), _gainedKeys(gainedKeys) {
  FollowFlowSpeed();
}
bool MarathonProgressFlowTask::ShouldLockButtons() {
  return Display() && MarathonEventService::Instance().LastLevel().IsRewardClaimed;
}
void MarathonProgressFlowTask::SetSpeedMultiplier(float multiplier) {
  BaseMainSceneFlowTask::SetSpeedMultiplier(multiplier);
  if (auto* display = Display()) display->SetSpeedMultiplier(multiplier);
}

Routine MarathonProgressFlowTask::Run() {
  const Ref<MarathonEventDisplay> display = Display();
  if (!display) co_return;
  const LockHold hold = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  display->PlayCollectSequence(_gainedKeys);
  while (display && display->ProgressAnimationPlaying()) co_await NextFrame();
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
}
}  // namespace game
