/*
 * Declares a pooled board item that remembers its targets while it burns and then fires at those
 * still there.
 */
#pragma once
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/BoosterMatchItem.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class MatchItem;

// Fires rockets at three things of a type.
class LightningBoosterItem final : public BoosterMatchItem {
 public:
  void Initialize() override;
  int ItemType() const override;
  void OnRecycle() override;

 protected:
  void PlayBoosterEffect() override;

 private:
  void Fire();

  Ref<ParticleSystem> _idleParticle;
  std::vector<Ref<MatchItem>> _targets;
  // Held from the start of the effect until the item is recycled.
  LockHold _animation;
  FIELDS(BoosterMatchItem, _idleParticle)
};
}  // namespace game
