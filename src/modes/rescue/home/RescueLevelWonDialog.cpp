/*
 * Opens the dialog for a won rescue level and goes on to the next scene when its base class calls
 * ShowNext.
 */
#include "modes/rescue/home/RescueLevelWonDialog.h"

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RescueLevelWonDialog);

void RescueLevelWonDialog::Open() {
  DialogService::Instance().OpenDialog<RescueLevelWonDialog>("Dialogs/Rescue/RescueLevelWonDialog");
}
void RescueLevelWonDialog::Initialize() {
  constexpr float skipDelay = 1;
  WonLogoDialog::Initialize(skipDelay);
}
void RescueLevelWonDialog::ShowNext() {
  // EndOfSound() returns something callable, which is run here before the scene changes.
  EndOfSound()();
  RescueFeatureService::Instance().OpenNextSceneAfterRescueLevel();
}
}  // namespace game
