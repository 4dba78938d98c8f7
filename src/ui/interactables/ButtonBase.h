#pragma once
#include <array>
#include <string_view>

#include "engine/drawing/Renderer.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
// Which object gets smaller while a button is pressed.
enum class ScaleMode { BackgroundSprite, SceneObject };

// Shrinks under the finger and is clicked when the finger is lifted from it.
class ButtonBase : public InteractableObject {
 public:
  void Created() override;
  int GetOrder() const override;

  // True from the press until the click is over.
  bool IsThereTouchOnButton() const { return _isThereTouchOnButton; }
  void SetScale(Vec2 scale);

 protected:
  virtual void Invoke(Vec2 touchPosition) = 0;
  virtual void PressStarted(Vec2 touchPosition);
  virtual void PressEnded(Vec2 touchPosition);
  virtual void PressCanceled(Vec2 touchPosition);
  virtual engine::SceneObject& ScaledObject() const;

  Ref<Renderer> _backgroundSprite;
  game::ScaleMode _scaleMode = game::ScaleMode::SceneObject;

 private:
  Vec2 _pressScaleRatio{0.95f};
  Vec3 _defaultScale{1};
  Ref<engine::SceneObject> _scaled;
  bool _isThereTouchOnButton = false;
  FIELDS(InteractableObject, _backgroundSprite, _scaleMode, _pressScaleRatio)
};
}  // namespace game

template <>
struct engine::EnumNames<game::ScaleMode> {
  static constexpr std::string_view Names[] = {"BackgroundSprite", "SceneObject"};
};
