/*
 * Runs the team tutorial from opening the dialog to the return to the home page, holding two locks
 * for different stretches of it.
 */
#include "mainscene/tutorials/TeamTutorialFlowTask.h"

#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/tutorials/TeamTutorialDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
Routine TeamTutorialFlowTask::Run() {
  LockHold isRunning = MainSceneTutorialService::Instance().OnTutorialStarted();
  // Swiping stays locked through the dialog and the page transition that its join button may
  // start, and is freed once the pages stand still.
  LockHold page = MainSceneStateService::Instance().PageSwipeLock.Hold();
  DialogService::Instance().OpenDialog<TeamTutorialDialog>("Dialogs/Tutorial/TeamTutorialDialog");
  while (DialogService::Instance().IsAnyActiveDialog()) co_await NextFrame();
  isRunning.Release();  // on the team page the back key works again
  const Ref<Pages> pages = &MainSceneUI::Instance().Pages();
  while (pages->IsInTransition()) co_await NextFrame();
  page.Release();
  // If the player went to the team page, this keeps the task alive until he comes back.
  co_await pages->WaitUntilPageIsSet(Pages::HomePageIndex);
}
}  // namespace game
