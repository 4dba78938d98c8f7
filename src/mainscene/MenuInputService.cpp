#include "mainscene/MenuInputService.h"

#include "mainscene/MainSceneTutorialService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/QuitGameDialog.h"

namespace game {
// PENDING(mainscene): swiping between the pages: its controller, what happens to it on a loss of focus, IsInputLocked
// of its own, and CanInteractWithScrollableAreas

bool MenuInputService::BackButtonPressed() {
  if (IsInputLocked() || MainSceneTutorialService::Instance().IsTutorialActive()) return false;
  if (DialogService::Instance().IsAnyActiveDialog()) return SceneInputService::BackButtonPressed();
  // PENDING(social): on the social page an open view of a team is closed in place of this
  QuitGameDialog::Open();
  return true;
}
}  // namespace game
