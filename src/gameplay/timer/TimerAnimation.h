#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Blinks the two halves of a warning when time runs out.
class TimerAnimation : public Life {
 public:
  ~TimerAnimation() override { _sequence.Kill(); }
  void Initialize(SpriteRenderer& left, SpriteRenderer& right);

  // Once, or until it is stopped.
  void StartTimerAnimation(bool loop);
  void StopTimerAnimation();
  void StopTimerAnimationAfterThisCycle() { _sequence.StopAfterLoop(); }

 private:
  void EnableWarningSprites(bool enable);
  Sequence FadeTo(float alpha, float seconds, Ease ease);

  Ref<SpriteRenderer> _warningSpriteLeft, _warningSpriteRight;
  Sequence _sequence;
};
}  // namespace game
