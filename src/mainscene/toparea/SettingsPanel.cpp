#include "mainscene/toparea/SettingsPanel.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/settings/SettingsDialog.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SettingsPanel);

void SettingsPanel::Initialize() {
  _settingsButton->AssignAction([] { SettingsDialog::Open(); });
  _settingsButton->AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::SettingsButtonLock));
  // PENDING(social): a red mark while HelpshiftService.HelpshiftUnreadMessageCount is above 0, which it tells
}
}  // namespace game
