#include "events/marathon/MarathonProgressFlowTask.h"

#include "events/marathon/MarathonEventDisplay.h"
#include "events/marathon/MarathonEventService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/MainSceneFlowService.h"
#include "player/DelayedRewardService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
static MarathonEventDisplay* Display() {
  const auto* displays = MenuDisplayService::Find();
  return displays ? displays->FindDisplay<MarathonEventDisplay>(DisplayType::KeyChallenge) : nullptr;
}

MarathonProgressFlowTask::MarathonProgressFlowTask(int gainedKeys, std::vector<RewardData> rewards)
    : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::MarathonProgress, RunsAnywhere),
      _gainedKeys(gainedKeys),
      _rewards(std::move(rewards)) {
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
  if (!display) {  // the event has ended since the level was won: nothing flies, and counters need not wait
    for (const auto& [type, amount] : _rewards) DelayedRewardService::Instance().TakeOver(type, amount).Release();
    co_return;
  }
  const LockHold hold = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  MainSceneFlowService::Instance().InformProgressAnimationWillEndIn(display->PlayCollectSequence(_gainedKeys));
  while (display && display->ProgressAnimationPlaying()) co_await NextFrame();
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
}
}  // namespace game
