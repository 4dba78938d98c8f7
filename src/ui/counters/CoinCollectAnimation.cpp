/*
 * Moves a coin to a target, and at the end lets its trail outlive it.
 */
#include "ui/counters/CoinCollectAnimation.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(CoinCollectAnimation);

void CoinCollectAnimation::SetSortingLayer(SortingLayer layer) {
  _coinSprite->SetLayer(layer);
  _trailParticle->SetLayer(layer);
}

Tween CoinCollectAnimation::FlyTo(SceneObject& target, float seconds) {
  // Read when the flight begins, because the coin may have moved since FlyTo was called.
  const auto start = [this] { _start = Object().Position(); };
  const auto fly = [this, target = Ref(&target)](float flown) {
    _flown = flown;
    // If the target is gone, the coin stays where it is.
    if (target) Object().SetPosition(Lerp(_start, target->Position(), flown));
  };
  return Tween::To(this, [this] { return _flown; }, fly, 1, seconds).OnStart({this, start}).SetEase(Ease::InSine);
}

void CoinCollectAnimation::DestroyAnimation() {
  constexpr float trailSeconds = 0.5f;
  SceneObject& trail = _trailParticle->Object();
  // Moved out of the coin first, so that the trail is not destroyed with it. The sequence below
  // belongs to the trail for the same reason.
  trail.SetParent(Object().Parent());
  _trailParticle->Stop();
  Sequence::Create(&trail).Interval(trailSeconds).Call({&trail, [&trail] { trail.Destroy(); }});
  Object().Destroy();
}
}  // namespace game
