/*
 * Shows what the player can do after a rescue level is lost, and carries out the answer. Open
 * builds the dialog, wires its buttons and only then shows it. Trying again hands over to the
 * level session, while the close button, the skip button and the back button all end in Quit,
 * which leaves the level for the next scene.
 */
#include "modes/rescue/home/RescueLevelLostDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/home/RescueRewardTag.h"
#include "modes/rescue/play/RescueLevelSessionService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescueLevelLostDialog);

void RescueLevelLostDialog::Open(bool isTimeUp) {
  auto& dialog = DialogService::Instance().CreateDialog<RescueLevelLostDialog>("Dialogs/Rescue/RescueLevelLostDialog");
  dialog.Initialize();
  dialog._title->SetText(FastLocalize::Get(isTimeUp ? "rescue_level_time_up" : "rescue_level_title"));
  DialogBase::Backdrop backdrop;
  if (isTimeUp) backdrop.Alpha = 0;  // the level is dark already
  dialog.Show(true, false, backdrop);
}
void RescueLevelLostDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Quit(RescueLevelDialogActionType::Close); }});
  _skipButton->AssignAction({this, [this] { Quit(RescueLevelDialogActionType::Skip); }});
  _tryAgainButton->AssignAction({this, [this] { TryAgain(); }});
  _rewardTag->Initialize();
}

void RescueLevelLostDialog::TryAgain() {
  GameAnalytics::SendRescueLevelActionEvt(RescueLevelDialogType::Retry, RescueLevelDialogActionType::Play);
  RescueLevelSessionService::Instance().Retry();  // this closes the dialog, too
}
// Closing and skipping do the same thing here; `reason` only changes what is reported.
void RescueLevelLostDialog::Quit(RescueLevelDialogActionType reason) {
  GameAnalytics::SendRescueLevelActionEvt(RescueLevelDialogType::Retry, reason);
  Close();
  RescueFeatureService::Instance().TryRegisterMainSceneFlowTasks();
  RescueFeatureService::Instance().OpenNextSceneAfterRescueLevel();
}
// Leaving by the back button is reported as Close, not as Skip.
bool RescueLevelLostDialog::CloseByBackButton() {
  Quit(RescueLevelDialogActionType::Close);
  return true;
}
}  // namespace game
