#include "mainscene/flow/BaseMainSceneFlowTask.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "mainscene/flow/MainSceneFlowService.h"
#include "mainscene/pages/Pages.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
BaseMainSceneFlowTask::BaseMainSceneFlowTask(MainSceneFlowTaskOrder order, const MainSceneFlowRules& rules)
    : FlowTask(int(order)), _rules(rules) {}

void BaseMainSceneFlowTask::Register(const FlowTaskRules& rules) {
  FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Register(shared_from_this(), rules);
}

bool BaseMainSceneFlowTask::IsAvailablePreCheck() {
  return MainSceneFlowService::ShouldFlowTaskRun(*this);
}

static bool IsLoadingViewShown(const MainSceneFlowRules&) {
  return Scenes::Instance().IsLoadingViewTaskRunning();
}
static bool IsGameCovered(const MainSceneFlowRules&) {
  return Scenes::Instance().IsCovered();
}
static bool IsOnOtherPage(const MainSceneFlowRules& rules) {
  return rules.WaitPageIndex && !MainSceneUI::Instance().Pages().IsPageActive(*rules.WaitPageIndex);
}
static bool IsBehindDialog(const MainSceneFlowRules& rules) {
  return rules.ShouldWaitForAnyActiveDialog && DialogService::Instance().IsAnyActiveDialog();
}
static bool IsLogicLocked(const MainSceneFlowRules&) {
  return MainSceneStateService::Instance().LogicLock.IsLocked();
}
static bool IsLaneLocked(const MainSceneFlowRules&) {
  return FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.IsLocked();
}

// What can keep a task from running, in the order in which it is checked.
struct BaseMainSceneFlowTask::Obstacle {
  bool (*IsThere)(const MainSceneFlowRules& rules);
  const char* Waiting;
  const char* Resuming;
};
const BaseMainSceneFlowTask::Obstacle BaseMainSceneFlowTask::Obstacles[] = {
    {IsLoadingViewShown, "The loading view is shown, waiting until the player sees the home screen.",
     "The loading view is gone, resuming wait check."},
    {IsGameCovered, "Something lies over the game, waiting until it is gone.",
     "Nothing covers the game any more, resuming wait check."},
    {IsOnOtherPage, "Episode page is not selected, waiting until episode page is active.",
     "Episode page is active, resuming wait check."},
    {IsBehindDialog, "There is another active dialog, waiting until there are no active dialogs.",
     "All dialogs are closed, resuming wait check."},
    {IsLogicLocked, "The logic lock is locked, waiting until unlock.",
     "The logic lock is unlocked, resuming wait check."},
    {IsLaneLocked, "The lane lock is locked, waiting until unlock.",
     "The lane lock is unlocked, resuming wait check."}};

// While the task waits, a dialog may lead the player to another page. The buttons are released there, so that he can
// come back.
Routine BaseMainSceneFlowTask::WaitUntilEpisodePageIsAvailable() {
  const bool holdsButtons = !_buttonHolds.empty();
  for (;;) {
    const auto obstacle =
        std::ranges::find_if(Obstacles, [this](const Obstacle& each) { return each.IsThere(_rules); });
    if (obstacle == std::end(Obstacles)) co_return;
    LogManager::LogInfo(LogTag::FlowTask, "{}", obstacle->Waiting);
    while (obstacle->IsThere(_rules)) {
      co_await NextFrame();
      if (!holdsButtons) continue;
      if (_rules.WaitPageIndex && MainSceneUI::Instance().Pages().CurrentPageIndex() != *_rules.WaitPageIndex)
        _buttonHolds.clear();
      else if (_buttonHolds.empty())
        _buttonHolds = MainSceneStateService::Instance().HoldAllButtons();
    }
    LogManager::LogInfo(LogTag::FlowTask, "{}", obstacle->Resuming);
  }
}

Routine BaseMainSceneFlowTask::BeforeRun() {
  if (_rules.ShouldListenMainSceneFlowButtonLockingSystem &&
      MainSceneFlowService::Instance().LastFlowTaskIndexToLockButton() >= Order())
    _buttonHolds = MainSceneStateService::Instance().HoldAllButtons();
  co_await WaitUntilEpisodePageIsAvailable();
  if (_rules.DelayBeforeRunSeconds <= 0) co_return;
  co_await Seconds(_rules.DelayBeforeRunSeconds);
  co_await WaitUntilEpisodePageIsAvailable();
}

void BaseMainSceneFlowTask::OnRunCompleted() {
  End();
  MainSceneFlowService::Instance().UpdateLastFlowTaskIndexToLockFor();
}
void BaseMainSceneFlowTask::Kill() {
  End();
}
void BaseMainSceneFlowTask::End() {
  _speedUpdated.End();
  _buttonHolds.clear();
}

void BaseMainSceneFlowTask::FollowFlowSpeed() {
  _speedUpdated = FlowSpeedService::Instance().OnSpeedMultiplierUpdated.Subscribe(
      {this, [this](float multiplier) { SetSpeedMultiplier(multiplier); }});
}
Routine BaseMainSceneFlowTask::WaitForSecondsWithTimeMultiplier(float seconds) {
  for (float passed = 0; passed < seconds; passed += Clock::Instance().FrameTime() * _speedMultiplier)
    co_await NextFrame();
}
}  // namespace game
