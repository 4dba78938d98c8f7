/*
 * When the player quits, the dialog closes itself first and then passes the quit on to the running
 * RescueGameManager.
 */
#include "modes/rescue/play/RescuePauseDialog.h"

#include "engine/scene/ComponentClass.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "ui/FadingAndFloatingText.h"
#include "ui/dialogs/PreferenceToggles.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescuePauseDialog);

void RescuePauseDialog::Quit() {
  Close();
  RescueGameManager::Instance().Quit();
}
}  // namespace game
