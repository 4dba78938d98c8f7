#pragma once
#include <memory>
#include <vector>

#include "assets/audio/AudioTag.h"
#include "engine/drawing/SpriteRenderer.h"
#include "ui/interactables/ButtonBase.h"

namespace game {
class TypesetterTemplate;

// The ordinary button: clicks, pulses, and does what it is there for.
class ActionButton : public ButtonBase {
 public:
  // In place of the one before.
  void AssignAction(Callback<> action) { _onClick = std::move(action); }
  void SetSoundEnabled(bool enabled) { _soundEnabled = enabled; }
  void SetHapticEnabled(bool enabled) { _hapticEnabled = enabled; }
  // What a finger does, for code that clicks in the player's place.
  void Click() { Invoke({}); }

 protected:
  void Invoke(Vec2 touchPosition) override;

 private:
  AudioTag _clickSound = AudioTag::UI_Click;
  bool _soundEnabled = true, _hapticEnabled = true;
  Callback<> _onClick;
  FIELDS(ButtonBase, _clickSound, _soundEnabled, _hapticEnabled)
};

// Another object shrinks in the button's place.
class CustomScalingActionButton : public ActionButton {
 protected:
  engine::SceneObject& ScaledObject() const override { return *_scaledObject; }

 private:
  Ref<engine::SceneObject> _scaledObject;
  FIELDS(ActionButton, _scaledObject)
};

// Can look as if it were off, and still be clicked: it then tells why.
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

// What lies below never hears of its touches.
class ImpassableActionButton : public ActionButton {
 public:
  bool IsTouchPassEnabled() const override { return false; }
};

// A touch area for what is no button by itself, as words in a text. It is not seen, but has its place among what is.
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
