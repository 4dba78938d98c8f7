/*
 * Wires the settings button to its dialog and lock, and shows a red mark on it while support
 * messages are unread.
 */
#include "mainscene/toparea/SettingsPanel.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/settings/SettingsDialog.h"
#include "social/support/HelpshiftService.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SettingsPanel);

void SettingsPanel::Initialize() {
  _settingsButton->AssignAction([] { SettingsDialog::Open(); });
  _settingsButton->AssignLockCheck(MainSceneStateService::LockCheck(&MainSceneStateService::SettingsButtonLock));
  // One function serves both the first state and later changes, so the two cannot differ. A count
  // of 0 switches the mark off again.
  const auto mark = [this](int unread) {
    _indicator->SetIndicatorState(unread > 0 ? IndicatorData::RedExclamation() : IndicatorData::Off());
  };
  auto& help = HelpshiftService::Instance();
  mark(help.HelpshiftUnreadMessageCount());
  _unreadChanged = help.OnUnreadMessageCountChange.Subscribe({this, mark});
}
}  // namespace game
