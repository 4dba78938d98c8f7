/*
 * Carries a text with points in two flights, first down to a drop point and then on to a target,
 * where it runs the callback and destroys its object. Between the flights UpdateProgress may
 * change the text and colour. Landing and updating both use Punch for a short blow. The object has
 * to be in place before PlayCollectSequence, since the first path starts at its current position.
 */
#include "events/spacetrip/board/ProgressCollectItem.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/ProgressMultiplierItem.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(ProgressCollectItem);

void ProgressCollectItem::Initialize(int points) {
  _progressText->SetText(fmt::format("+{}", points));
}
void ProgressCollectItem::PlayCollectSequence(float delay, Vec3 drop, Vec3 target, Callback<> onComplete) {
  constexpr float fall = 0.35f, fly = 0.45f;
  const Vec3 from = Object().Position();
  // The curve runs from a to d; b and c only bend it.
  const auto path = [](Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
    return BezierUtils::CalculateCubicBezierPath(a, b, c, d, 25);
  };
  const auto land = [this] {
    AudioService::Instance().Play(AudioTag::Score_Appear);
    _appearParticle->Play();
    Punch();
  };
  // Both start invisible, because the fades below raise them to 1 during the fall.
  _progressText->SetAlpha(0);
  _icon->SetAlpha(0);
  // `delay` counts from the start of the sequence, not from the landing. With a delay of 2 the
  // item lands at 0.35, rests for 1.65 seconds and arrives at 2.45. A delay below 0.35 would make
  // the two flights overlap.
  Sequence::Create(this)
      .Append(Tween::Follow(Object(),
                            path(from, from + Vec3(-0.054f, -1.881f, 0), drop + Vec3(-0.52f, -0.924f, 0), drop), fall)
                  .SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(Object(), 1.25f, fall))
      .Join(Tween::FadeTo(*_icon, 1, fall))
      .Join(Tween::FadeTo(*_progressText, 1, fall))
      .Call({this, land})
      .Insert(delay,
              Tween::Follow(Object(), path(drop, drop + Vec3(-1, -1.42f, 0), target - Vec3(0, 1, 0), target), fly)
                  .SetEase(Ease::InSine))
      .Join(Tween::ScaleTo(Object(), 0.725f, fly).SetEase(Ease::InSine))
      .OnComplete({this, [this, onComplete = std::move(onComplete)] {
    onComplete();
    Object().Destroy();
  }});
}
void ProgressCollectItem::UpdateProgress(int multiplier, int points) {
  _progressText->SetColour(MultipliedTextColour(multiplier));
  _progressText->SetText(fmt::format("+{}", points));
  _updateParticle->Play();
  Punch();
}

// A blow that makes it larger, and dies away.
Sequence ProgressCollectItem::Punch() {
  // A second blow may come while the first still runs. Without the kill both would scale the same
  // object, and without the reset the new one would start from a size in between.
  _hitSequence.Kill();
  _scaled->SetLocalScale(1);
  const auto to = [this](float scale, float seconds) { return Tween::ScaleTo(*_scaled, scale, seconds); };
  return _hitSequence = Sequence::Create(this)
                            .Append(to(1.45f, 0.06f))
                            .Append(to(0.82f, 0.08f))
                            .Append(to(1.15f, 0.08f))
                            .Append(to(1, 0.13f));
}
}  // namespace game
