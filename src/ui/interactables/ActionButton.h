#pragma once
#include <memory>
#include <vector>

#include "assets/audio/AudioTag.h"
#include "engine/drawing/SpriteRenderer.h"
#include "ui/interactables/ButtonBase.h"

namespace game {
class TypesetterTemplate;

// The ordinary button: a click plays a sound, vibrates, and calls the action.
class ActionButton : public ButtonBase {
 public:
  ActionButton();
  // Replaces the action that was assigned before.
  void AssignAction(Callback<> action) { _onClick = std::move(action); }
  void SetSoundEnabled(bool enabled) { _soundEnabled = enabled; }
  void SetHapticEnabled(bool enabled) { _hapticEnabled = enabled; }
  // Does the same as a finger, for code that clicks in the place of the player.
  void Click() { Invoke({}); }
  // Clicks if a finger could do so now. Otherwise false. For back keys that do what a close button does.
  bool TryClick();

 protected:
  void Invoke(Vec2 touchPosition) override;

 private:
  AudioTag _clickSound;
  bool _soundEnabled = true, _hapticEnabled = true;
  Callback<> _onClick;
  FIELDS(ButtonBase, _clickSound, _soundEnabled, _hapticEnabled)
};

// A button that shrinks another object instead of its own background.
class CustomScalingActionButton : public ActionButton {
 protected:
  engine::SceneObject& ScaledObject() const override { return *_scaledObject; }

 private:
  Ref<engine::SceneObject> _scaledObject;
  FIELDS(ActionButton, _scaledObject)
};

// A button that can look disabled and can still be clicked, for example to tell why it is disabled.
class DeactivatableActionButton : public ActionButton {
 public:
  void SetButtonActiveState(bool enable);

 private:
  std::vector<Ref<SpriteRenderer>> _spriteRenderers;
  std::shared_ptr<Sprite> _normalSprite, _grayScaleSprite;
  std::vector<Ref<TypesetterTemplate>> _typesetterTemplates;
  std::string _activeFont, _disabledFont;
  FIELDS(ActionButton, _spriteRenderers, _normalSprite, _grayScaleSprite, _typesetterTemplates, _activeFont,
         _disabledFont)
};

// A button that lets no touch pass to the objects below it.
class ImpassableActionButton : public ActionButton {
 public:
  bool IsTouchPassEnabled() const override { return false; }
};

// An invisible touch area for something that is no button by itself, such as words in a text. It has a place in the
// order of drawing like visible objects.
class GenericActionButton : public ActionButton {
 public:
  void SetSorting(SortingLayer layer, int order) {
    _backgroundSprite->SetLayer(layer);
    _backgroundSprite->SetOrder(order);
  }
};

// For buttons that code puts together.
class RuntimeButton : public ActionButton {
 public:
  void SetBackgroundSprite(Renderer& renderer) { _backgroundSprite = &renderer; }
};
}  // namespace game
