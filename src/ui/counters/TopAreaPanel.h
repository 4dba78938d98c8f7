#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A counter or button in the top area of the home screen. It bounces when something lands on it.
class TopAreaPanel : public Component {
 public:
  void Destroyed() override { _bounce.Kill(); }
  // Lifts it above a dialog, and puts it back with the negative order. Saying the same again changes nothing.
  void ChangeSortingLayer(bool bringForward, int sortingOrder);

 protected:
  void RememberRestScale() { _restScale = Object().LocalScale(); }
  const Vec3& RestScale() const { return _restScale; }
  // In place of the one before.
  Sequence Bounce();

 private:
  Vec3 _restScale{1};
  Sequence _bounce;
};
}  // namespace game
