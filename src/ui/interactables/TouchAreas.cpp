/*
 * Runs the click action of tappable texts and dialog backdrops when a touch ends, unless input is
 * locked.
 */
#include "ui/interactables/TouchAreas.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(InteractableText);
COMPONENT(MaskArea);
COMPONENT(ModalBackdrop);
COMPONENT(TouchBlockArea);

void InteractableText::Created() {
  InteractableObject::Created();
  OnTouchEnded = {this, [this](Vec2) {
    // CanBeTouched also drops the tap while the text is busy.
    if (CanBeTouched() && !IsInputLocked()) _onClick();
  }};
}

void ModalBackdrop::Created() {
  InteractableObject::Created();
  OnTouchEnded = {this, [this](Vec2) {
    if (IsInputLocked()) return;
    const Callback<> action = _onClick;  // a copy, because the action may destroy this object
    action();
  }};
}
}  // namespace game
