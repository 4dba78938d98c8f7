#include "mainscene/flow/MainSceneTutorialFlowTask.h"

#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
// The player has to tap something, so the lesson itself holds no buttons.
MainSceneTutorialFlowTask::MainSceneTutorialFlowTask(std::unique_ptr<TutorialBase> tutorial,
                                                     MainSceneFlowTaskOrder order, std::function<bool()> isAvailable)
    : BaseMainSceneFlowTask(order, {.ShouldListenMainSceneFlowButtonLockingSystem = false}),
      _tutorial(std::move(tutorial)),
      _isAvailable(std::move(isAvailable)) {
  MainSceneTutorialService::Instance().SetCanShowTutorial(false);
}
MainSceneTutorialFlowTask::~MainSceneTutorialFlowTask() = default;

bool MainSceneTutorialFlowTask::IsAvailablePreCheck() {
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && (!_isAvailable || _isAvailable());
}
Routine MainSceneTutorialFlowTask::Run() {
  const LockHold page = MainSceneStateService::Instance().PageSwipeLock.Hold();
  LockHold isRunning = MainSceneTutorialService::Instance().OnTutorialStarted();
  co_await _tutorial->Start();
  _tutorial.reset();
  isRunning.Release();  // in the dialogs to which the lesson has led, the back key works again
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  co_await Seconds(0.2);
}
}  // namespace game
