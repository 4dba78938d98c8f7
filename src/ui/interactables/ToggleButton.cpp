/*
 * Flips a state on each accepted click and slides the knob to match. Toggle shows the new state,
 * starts the slide and then calls the assigned action. The running animation also serves as the
 * lock against further clicks.
 */
#include "ui/interactables/ToggleButton.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(ToggleButton);

void ToggleButton::Created() {
  ActionButton::Created();
  AssignLockCheck([this] { return _toggleAnimation.IsActive(); });
  SetStaticView(_isToggled);
  // Qualified, because this class's own AssignAction hides the inherited one.
  ActionButton::AssignAction({this, [this] { Toggle(); }});
}

void ToggleButton::SetIsToggled(bool isToggled) {
  _toggleAnimation.Kill();  // the action of a click may set the old state again
  _isToggled = isToggled;
  SetStaticView(isToggled);
}
// The knob moves only sideways, so it keeps its height.
Vec3 ToggleButton::GetButtonContainerPosition(bool isToggled) const {
  return {isToggled ? _toggleButtonCenterDistance : -_toggleButtonCenterDistance, _buttonContainer->LocalPosition().y,
          0};
}
void ToggleButton::SetStaticView(bool isToggled) {
  _activatedSprite->Object().SetActive(isToggled);
  _deactivatedSprite->Object().SetActive(!isToggled);
  _buttonContainer->SetLocalPosition(GetButtonContainerPosition(isToggled));
}

void ToggleButton::Toggle() {
  _isToggled = !_isToggled;
  _toggleAnimation.Kill();
  SetStaticView(_isToggled);
  // SetStaticView has already put the knob at its new end, so it goes back first: when turned on,
  // it slides from -0.4 to 0.4 by default.
  _buttonContainer->SetLocalPosition(GetButtonContainerPosition(!_isToggled));
  _toggleAnimation = Sequence::Create(this).Append(
      Tween::MoveLocalTo(*_buttonContainer, GetButtonContainerPosition(_isToggled), 0.1f).SetEase(Ease::OutSine));
  // A copy, so the action may assign another one while it runs.
  const Callback<bool> action = _onToggle;
  action(_isToggled);
}
}  // namespace game
