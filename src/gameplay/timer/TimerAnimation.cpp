/*
 * Blinks a set of sprites through one sequence, which starting, stopping and resetting kill before
 * they go on.
 */
#include "gameplay/timer/TimerAnimation.h"

namespace game {
void TimerAnimation::Initialize(std::vector<Ref<SpriteRenderer>> warningSprites, float alpha) {
  _warningSprites = std::move(warningSprites);
  _alpha = alpha;
  EnableWarningSprites(false);
}
void TimerAnimation::Reset() {
  _sequence.Kill();
  EnableWarningSprites(false);
}

void TimerAnimation::StartTimerAnimation(bool loop) {
  // Kill before enabling: a fade-out still under way hides the sprites when it is killed, which
  // would undo the line below.
  _sequence.Kill();
  EnableWarningSprites(true);
  _sequence = Sequence::Create(this)
                  .Append(FadeTo(_alpha, 0.5f, Ease::InOutSine))
                  .Append(FadeTo(0, 0.5f, Ease::InOutSine))
                  .SetLoops(loop ? -1 : 1);
}
void TimerAnimation::StopTimerAnimation() {
  _sequence.Kill();
  // Fades from the present alpha; with OnKill the sprites are hidden even if the fade is cut
  // short.
  _sequence = FadeTo(0, 0.25f, Ease::OutSine).OnKill({this, [this] { EnableWarningSprites(false); }});
}

Sequence TimerAnimation::FadeTo(float alpha, float seconds, Ease ease) {
  const Sequence all = Sequence::Create(this);
  for (const auto& sprite : _warningSprites) all.Join(Tween::FadeTo(*sprite, alpha, seconds).SetEase(ease));
  return all;
}
void TimerAnimation::EnableWarningSprites(bool enable) {
  for (const auto& sprite : _warningSprites) {
    if (!sprite) continue;  // the scene closes
    sprite->SetAlpha(0);
    sprite->SetEnabled(enable);
  }
}
}  // namespace game
