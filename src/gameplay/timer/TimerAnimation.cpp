#include "gameplay/timer/TimerAnimation.h"

namespace game {
void TimerAnimation::Initialize(SpriteRenderer& left, SpriteRenderer& right) {
  _warningSpriteLeft = &left;
  _warningSpriteRight = &right;
  EnableWarningSprites(false);
}

void TimerAnimation::StartTimerAnimation(bool loop) {
  _sequence.Kill();
  EnableWarningSprites(true);
  _sequence = Sequence::Create(this)
                  .Append(FadeTo(175 / 255.f, 0.5f, Ease::InOutSine))
                  .Append(FadeTo(0, 0.5f, Ease::InOutSine))
                  .SetLoops(loop ? -1 : 1);
}
void TimerAnimation::StopTimerAnimation() {
  _sequence.Kill();
  _sequence = FadeTo(0, 0.25f, Ease::OutSine).OnKill({this, [this] { EnableWarningSprites(false); }});
}

Sequence TimerAnimation::FadeTo(float alpha, float seconds, Ease ease) {
  return Sequence::Create(this)
      .Join(Tween::FadeTo(*_warningSpriteLeft, alpha, seconds).SetEase(ease))
      .Join(Tween::FadeTo(*_warningSpriteRight, alpha, seconds).SetEase(ease));
}
void TimerAnimation::EnableWarningSprites(bool enable) {
  for (const auto& sprite : {_warningSpriteLeft, _warningSpriteRight}) {
    if (!sprite) continue;  // the scene closes
    sprite->SetAlpha(0);
    sprite->SetEnabled(enable);
  }
}
}  // namespace game
