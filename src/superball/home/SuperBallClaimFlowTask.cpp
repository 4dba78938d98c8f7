/*
 * Runs the claim on the home screen: it waits for the tile's burst, opens the claim dialog at the
 * tile, and ends when the ball has landed and no dialog is open. Afterwards it starts the sparks
 * on the play button.
 */
#include "superball/home/SuperBallClaimFlowTask.h"

#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "superball/SuperBallAnalytics.h"
#include "superball/SuperBallService.h"
#include "superball/home/PlayButtonSuperBallAnimatorController.h"
#include "superball/home/SuperBallClaimDialog.h"
#include "superball/home/SuperBallDisplay.h"
#include "ui/dialogs/DialogService.h"

namespace game {
bool SuperBallClaimFlowTask::IsAvailablePreCheck() {
  // The task was registered when the level was won; the state may have been replaced since, so it
  // is tested again.
  return BaseMainSceneFlowTask::IsAvailablePreCheck() && SuperBallService::Instance().IsSuperBallActive();
}
Routine SuperBallClaimFlowTask::Run() {
  const Ref<SuperBallDisplay> tile =
      MenuDisplayService::Instance().FindDisplay<SuperBallDisplay>(DisplayType::SuperBall);
  // Without a tile there is no place to fly from, so the claim is skipped.
  if (!tile) co_return;
  co_await tile->WaitUntilActivationAnimationTriggered();
  SuperBallClaimDialog::Open(tile->ActivationAnimationReferencePosition());
  GameAnalytics::SendSuperBallDialogShownData(SuperBallDialogType::Claim);
  co_await Until([] {
    return !DialogService::Instance().IsAnyActiveDialog() &&
           !SuperBallService::Instance().IsSuperBallClaimAnimationPlaying();
  });
}
void SuperBallClaimFlowTask::OnRunCompleted() {
  BaseMainSceneFlowTask::OnRunCompleted();
  // The end of the flight raises no data event, so the sparks would not come on by themselves.
  MainSceneUI::Instance().HomePage().MatchPlayButton().SuperBall().Show(0.5f);
}
}  // namespace game
