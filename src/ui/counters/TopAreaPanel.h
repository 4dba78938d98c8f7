#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A counter or button in the top area of the home screen. It bounces when something lands on it.
class TopAreaPanel : public Component {
 public:
  void Destroyed() override { _bounce.Kill(); }
  // Lifts the panel above a dialog by `sortingOrder`. To put it back, pass false and the negative order. A second call
  // with the same `bringForward` changes nothing.
  void ChangeSortingLayer(bool bringForward, int sortingOrder);

 protected:
  void RememberRestScale() { _restScale = Object().LocalScale(); }
  const Vec3& RestScale() const { return _restScale; }
  // Replaces a bounce that is still running.
  Sequence Bounce();

 private:
  Vec3 _restScale{1};
  Sequence _bounce;
};
}  // namespace game
