#pragma once
#include "ui/counters/TopAreaPanel.h"

namespace game {
class ActionButton;
class IndicatorView;

// The button that opens the settings.
class SettingsPanel final : public TopAreaPanel {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _settingsButton;
  Ref<IndicatorView> _indicator;  // shown when support has answered
  Subscription _unreadChanged;
  FIELDS(Component, _settingsButton, _indicator)
};
}  // namespace game
