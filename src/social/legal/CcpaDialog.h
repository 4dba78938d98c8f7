/*
 * Declares the dialog for the privacy choice, which keeps the setting it started with and the time
 * of the last change until Save needs them.
 */
#pragma once
#include <cstdint>

#include "ui/dialogs/DialogBase.h"

namespace engine {
class RectFrame;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class ToggleButton;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;

// Lets the player forbid that his data is sold or shared.
class CcpaDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  // Refuses the back button under the same condition that locks the close button, so neither way
  // out is open during a request.
  bool CloseByBackButton() override { return !_isWaitingForResponse && DialogBase::CloseByBackButton(); }

 private:
  void RepositionTexts();
  void AddText(engine::TextRenderer& text, const std::string& term);
  void Save();
  void ShowNoConnection() const;

  Ref<ActionButton> _closeButton;
  Ref<ButtonWithLoadingView> _saveButton;
  Ref<ToggleButton> _toggleButton;
  Ref<RectFrame> _panel, _toggledTextContainer;
  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<engine::TextRenderer> _legalText1, _toggleText, _legalText2;
  // Stays 0 until the switch is moved.
  int64_t _stateChangeTime = 0;  // in Unix milliseconds
  // The first is the setting at opening, against which Save compares. The second is true from
  // sending until either answer.
  bool _isInitiallyToggled = false, _isWaitingForResponse = false;
  FIELDS(DialogBase, _closeButton, _saveButton, _toggleButton, _panel, _toggledTextContainer, _scrollableArea,
         _scrollContent, _legalText1, _toggleText, _legalText2)
};
}  // namespace game
