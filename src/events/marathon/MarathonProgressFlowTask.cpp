/*
 * Plays what one level has brought on the key challenge display, from its own copy of the result,
 * which a reset in the service can't change. Run starts the animation and waits for it and then
 * for open dialogs, or hands the rewards over at once if the display or the event is gone.
 */
#include "events/marathon/MarathonProgressFlowTask.h"

#include "collection/sets/Celebrations.h"
#include "events/marathon/MarathonEventDisplay.h"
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

MarathonProgressFlowTask::MarathonProgressFlowTask(MarathonEventService::LevelResult level)
    : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::MarathonProgress, RunsAnywhere), _level(std::move(level)) {
  FollowFlowSpeed();
}
bool MarathonProgressFlowTask::ShouldLockButtons() {
  return Display() && !_level.Rewards.empty();
}
void MarathonProgressFlowTask::SetSpeedMultiplier(float multiplier) {
  BaseMainSceneFlowTask::SetSpeedMultiplier(multiplier);
  // The speed can change while the keys fly, so it is passed on to the display too.
  if (auto* display = Display()) display->SetSpeedMultiplier(multiplier);
}

Routine MarathonProgressFlowTask::Run() {
  const Ref<MarathonEventDisplay> display = Display();
  // The event may have ended since the level was won: then nothing flies, and nothing need wait for it.
  if (!display || MarathonEventService::Instance().CurrentEventId() != _level.Event->Id) {
    // No animation will deliver these rewards, so each is taken over and released on the spot.
    for (const auto& [type, amount] : _level.Rewards) DelayedRewardService::Instance().TakeOver(type, amount).Release();
    Celebrations::ShowPacksOf("MarathonRewardClaim");
    co_return;
  }
  // Held until Run returns, so the lock also covers the waits for the animation and for dialogs.
  const LockHold hold = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  MainSceneFlowService::Instance().InformProgressAnimationWillEndIn(display->PlayCollectSequence(_level));
  while (display && display->ProgressAnimationPlaying()) co_await NextFrame();
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
}
}  // namespace game
