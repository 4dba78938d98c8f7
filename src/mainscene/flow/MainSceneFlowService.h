#pragma once
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
class BaseMainSceneFlowTask;

// Keeps order among the tasks of the home screen: up to which of them the play button is locked, which ones come too
// late, and when the last progress animation is over.
class MainSceneFlowService final : public Service<MainSceneFlowService, ServiceScopeType::MainSceneScope> {
 public:
  // Called after the tiles were made, because progress tasks ask their tiles whether they lock the button.
  void OnMainSceneInitialize();

  // The order of the last waiting task that locks the play button, or -1. While it is set, the player can only speed
  // up the animations.
  int LastFlowTaskIndexToLockButton() const { return _lastFlowTaskIndexToLockButton; }
  bool IsFlowTaskIndexToLockSet() const { return _lastFlowTaskIndexToLockButton != -1; }
  void UpdateLastFlowTaskIndexToLockFor();

  // False once the player has opened a dialog after which the task is of no use.
  static bool ShouldFlowTaskRun(const BaseMainSceneFlowTask& flowTask);

  // Claims and popups wait until all progress animations that were announced here have ended. `duration` is in seconds
  // of game time from now on.
  void InformProgressAnimationWillEndIn(float duration);
  double ProgressAnimationsEndTime() const { return _progressAnimationsEndTime; }

 private:
  static void TryRegisterProgressFlowEndFlowTask();

  double _progressAnimationsEndTime = 0;
  int _lastFlowTaskIndexToLockButton = -1;
  Subscription _taskRegistered;
};
}  // namespace game
