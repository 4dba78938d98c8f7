#include "gameplay/dialogs/LevelWonLogoDialog.h"

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LevelWonLogoDialog);

void LevelWonLogoDialog::Open(int starCount) {
  DialogService::Instance().OpenDialog<LevelWonLogoDialog>("Dialogs/LevelWonLogoDialog", starCount);
}
void LevelWonLogoDialog::Initialize(int starCount) {
  _starCount = starCount;
  WonLogoDialog::Initialize(0);
}
void LevelWonLogoDialog::ShowNext() {
  DialogService::Instance().OpenDialog<LevelWonDialog>("Dialogs/LevelWonDialog", _starCount, EndOfSound());
}
}  // namespace game
