#include "startup/gates/BlockingDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "ui/dialogs/ModalBackdropService.h"

namespace game {
COMPONENT(CountryRestrictionDialog);
COMPONENT(FullBannedDialog);

void BlockingDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay);
  // Above all scenes, and just below the loading screen.
  ModalBackdropService::Instance().SetSorting(SortingLayer::Loading, -10);
}

// Checked in each frame, because a level may begin after the dialog was shown.
void BlockingDialog::Update() {
  auto* level = GameManager::Find();
  if (level && !GameplaySceneStateService::Instance().Pause.IsLocked()) level->Pause(true);
}
}  // namespace game
