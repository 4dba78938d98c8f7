#pragma once
#include "engine/tweens/Tween.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// A switch whose knob slides. It heeds only its own animation, no input lock of the scene.
class ToggleButton : public ActionButton {
 public:
  void Created() override;
  void Destroyed() override { _toggleAnimation.Kill(); }

  bool IsToggled() const { return _isToggled; }
  // At once, and without a word to anybody.
  void SetIsToggled(bool isToggled);
  // With the new state, while the knob still slides.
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
