#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// Blinks the pictures of a warning when time runs out.
class TimerAnimation : public Life {
 public:
  ~TimerAnimation() override { _sequence.Kill(); }
  // All of them become visible up to `alpha`.
  void Initialize(std::vector<Ref<SpriteRenderer>> warningSprites, float alpha = 175 / 255.f);

  // Once, or until it is stopped.
  void StartTimerAnimation(bool loop);
  void StopTimerAnimation();
  void StopTimerAnimationAfterThisCycle() { _sequence.StopAfterLoop(); }
  // At once, without fading.
  void Reset();

 private:
  void EnableWarningSprites(bool enable);
  Sequence FadeTo(float alpha, float seconds, Ease ease);

  std::vector<Ref<SpriteRenderer>> _warningSprites;
  float _alpha = 0;
  Sequence _sequence;
};
}  // namespace game
