#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "foundation/containers/LockCounter.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class MatchItem;

// A brush that sweeps along the tray and throws everything back onto the board. Part of the offer for a full tray.
class ContainerCleanerBooster : public Component {
 public:
  // Puts the brush beside the screen, where it waits.
  void FitScreen();
  void Play(float speedMultiplier);
  // Call when the try at the level has ended.
  void Reset();
  void Destroyed() override { _sequence.Kill(); }

 private:
  void Sweep();
  void OnSwept();
  void ResetPosition() { Object().SetLocalPosition(_initialPosition); }

  Ref<ParticleSystem> _smokeParticle1, _smokeParticle2;
  Sequence _sequence;
  Vec3 _initialPosition{0};
  std::vector<Ref<MatchItem>> _items;  // by their slot; null once they were thrown
  LockHold _egoSpace, _time, _touches;
  FIELDS(Component, _smokeParticle1, _smokeParticle2)
};
}  // namespace game
