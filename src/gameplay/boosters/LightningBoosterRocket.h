#pragma once
#include <vector>

#include "assets/audio/AudioTag.h"
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "foundation/containers/LockCounter.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class MatchItem;

// A rocket that swings out over both sides of the screen and comes down on one item, even if that has moved meanwhile.
// Ends with the try at the level.
class LightningBoosterRocket : public Component {
 public:
  static LightningBoosterRocket& Create(Vec3 position);
  // The rocket starts after `delay` seconds; the larger `controlOffset`, the wider its curve. `heldUntilHit` is
  // released when it hits.
  void Initialize(MatchItem& target, float delay, float controlOffset, AudioTag hitSound, LockHold heldUntilHit = {});
  void Destroyed() override { _sequence.Kill(); }

 private:
  // Null if the item is gone, or has been recycled as another one.
  MatchItem* Target() const;
  void Fly(float progress);
  // Bends the rest of the path so that it ends at `end`.
  void BendPath(Vec3 end);
  void Hit();

  Ref<SceneObject> _scaleFixer;
  Ref<ParticleSystem> _trailParticle;
  Curve _animationCurve;
  Ref<MatchItem> _targetItem;
  uint64_t _targetId = 0;
  AudioTag _hitSound{};
  std::vector<Vec3> _path;
  std::vector<float> _distances;  // along the path, to each of its points
  size_t _segment = 0;            // the part of the path that the rocket is on
  Sequence _sequence;
  LockHold _flight, _heldUntilHit;
  Subscription _trailEnded;
  FIELDS(Component, _scaleFixer, _trailParticle, _animationCurve)
};
}  // namespace game
