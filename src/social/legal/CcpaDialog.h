#pragma once
#include <cstdint>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class ToggleButton;

// Lets the player forbid that anybody sells or shares what is known of him.
class CcpaDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  bool CloseByBackButton() override { return !_isWaitingForResponse && DialogBase::CloseByBackButton(); }

 private:
  void Save();
  void ShowNoConnection() const;

  Ref<ActionButton> _closeButton;
  Ref<ButtonWithLoadingView> _saveButton;
  Ref<ToggleButton> _toggleButton;
  Ref<engine::TextRenderer> _legalText;
  int64_t _stateChangeTime = 0;  // in Unix milliseconds
  bool _isInitiallyToggled = false, _isWaitingForResponse = false;
  FIELDS(DialogBase, _closeButton, _saveButton, _toggleButton, _legalText)
};
}  // namespace game
