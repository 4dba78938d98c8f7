#pragma once
#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Base of the strips that events show below the dialogs before and after a level.
class BottomDialogSectionBase : public Component {
 public:
  // `dialogHeight` is how far the dialog reaches down from the middle of the screen. The strip stays out of sight until
  // PlayShowAnimation.
  virtual void Initialize(float dialogHeight);
  void PlayShowAnimation(float delay);
  void Close() { Object().Destroy(); }

  void Destroyed() override { _sequence.Kill(); }

 protected:
  // How much the strip was scaled down to fit between the dialog and the screen's edge.
  float ScaleMultiplier() const { return _scaleMultiplier; }

 private:
  float GetSize() const;

  float _height = 0;  // at a scale of 1
  float _scaleMultiplier = 1;
  Vec3 _viewPosition{}, _hidePosition{};
  Sequence _sequence;
  FIELDS(Component, _height)
};
}  // namespace game
