/*
 * Runs a press from touch to click. Created binds the touch callbacks to the virtual press steps
 * and remembers the resting scale, which both the end and the cancelling of a touch restore.
 * PressEnded leads to Invoke.
 */
#include "ui/interactables/ButtonBase.h"

#include "engine/scene/SceneObject.h"

namespace game {
void ButtonBase::Created() {
  InteractableObject::Created();
  _scaled = &ScaledObject();
  _defaultScale = _scaled->LocalScale();
  OnTouchStarted = {this, [this](Vec2 at) { PressStarted(at); }};
  OnTouchEnded = {this, [this](Vec2 at) { PressEnded(at); }};
  OnTouchCancelled = {this, [this](Vec2 at) { PressCanceled(at); }};
}
SceneObject& ButtonBase::ScaledObject() const {
  return _scaleMode == ScaleMode::BackgroundSprite ? _backgroundSprite->Object() : Object();
}
int ButtonBase::GetOrder() const {
  return RenderOrder(_backgroundSprite->Layer(), _backgroundSprite->Order());
}

void ButtonBase::SetScale(Vec2 scale) {
  _scaled->SetLocalScale(Vec3(scale, 1));
}

void ButtonBase::PressStarted(Vec2) {
  if (IsInputLocked()) return;
  // Taken from the resting scale, not the present one, so with a ratio of 0.95 a repeated press
  // stays at 0.95 and does not shrink to 0.9025.
  SetScale(Vec2(_defaultScale) * _pressScaleRatio);
  _isThereTouchOnButton = true;
}
void ButtonBase::PressEnded(Vec2 touchPosition) {
  SetScale(_defaultScale);
  const Ref<ButtonBase> self = this;  // a click often closes the dialog with its buttons
  if (CanBeTouched() && !IsInputLocked()) Invoke(touchPosition);
  if (self) _isThereTouchOnButton = false;
}
void ButtonBase::PressCanceled(Vec2) {
  SetScale(_defaultScale);
  _isThereTouchOnButton = false;
}
}  // namespace game
