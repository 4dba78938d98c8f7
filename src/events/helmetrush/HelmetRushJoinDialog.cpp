/*
 * Invites the player to the race: opening it marks the invitation as seen, and its continue button
 * closes it and opens the dialog of the next level.
 */
#include "events/helmetrush/HelmetRushJoinDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(HelmetRushJoinDialog);

void HelmetRushJoinDialog::Initialize() {
  HelmetRushEventService::Instance().OnJoinDialogShown();
  _closeButton->AssignAction({this, [this] { Close(); }});
  _continueButton->AssignAction({this, [this] {
    Close();
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  }});
  // The dialog closes itself when the time runs out, so nobody accepts an invitation to a finished
  // event.
  _timer->Initialize([] { return HelmetRushEventService::Instance().RemainingTime(); }, {this, [this] { Close(); }});
}
}  // namespace game
