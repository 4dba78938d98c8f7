#pragma once
#include "ui/counters/TopAreaPanel.h"

namespace game {
class ActionButton;

// The button that opens the settings.
class SettingsPanel final : public TopAreaPanel {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _settingsButton;
  FIELDS(Component, _settingsButton)
};
}  // namespace game
