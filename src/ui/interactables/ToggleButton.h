#pragma once
#include "engine/tweens/Tween.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// A switch whose knob slides. It ignores the input lock of the scene, and takes no touch while its own animation runs.
class ToggleButton : public ActionButton {
 public:
  void Created() override;
  void Destroyed() override { _toggleAnimation.Kill(); }

  bool IsToggled() const { return _isToggled; }
  // Sets the state at once, without animation and without calling the action.
  void SetIsToggled(bool isToggled);
  // The action is called with the new state while the knob still slides.
  void AssignAction(Callback<bool> onToggle) { _onToggle = std::move(onToggle); }

 private:
  void SetStaticView(bool isToggled);
  Vec3 GetButtonContainerPosition(bool isToggled) const;
  void Toggle();

  Ref<engine::SceneObject> _buttonContainer;
  Ref<SpriteRenderer> _activatedSprite, _deactivatedSprite;
  float _toggleButtonCenterDistance = 0.4f;
  bool _isToggled = false;
  Callback<bool> _onToggle;
  Sequence _toggleAnimation;
  FIELDS(ActionButton, _buttonContainer, _activatedSprite, _deactivatedSprite, _toggleButtonCenterDistance)
};
}  // namespace game
