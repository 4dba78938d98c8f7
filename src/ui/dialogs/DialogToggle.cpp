/*
 * Flips a stored state on each press, redraws the line and reports the state. The lock is asked
 * anew at each press, so it may change while the toggle is on screen.
 */
#include "ui/dialogs/DialogToggle.h"

#include "engine/drawing/Renderer.h"
#include "engine/scene/ComponentClass.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DialogToggle);

void DialogToggle::Initialize(bool initialState, Callback<bool> onToggle, std::function<bool()> isToggleLocked) {
  _state = initialState;
  // Clears an earlier Disable, so Disable has to be called after Initialize.
  _isDisabled = false;
  _onToggle = std::move(onToggle);
  _isToggleLocked = std::move(isToggleLocked);
  _actionButton->AssignAction({this, [this] { Press(); }});
  UpdateView();
}
void DialogToggle::Disable() {
  _state = false;
  _isDisabled = true;
  UpdateView();
}

void DialogToggle::Press() {
  const bool isLocked = _isDisabled || (_isToggleLocked && _isToggleLocked());
  if (!isLocked) _state = !_state;
  UpdateView();
  _onToggle(_state);
}
void DialogToggle::UpdateView() {
  _redLineSprite->Object().SetActive(!_state);
}
}  // namespace game
