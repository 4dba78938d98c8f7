#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/GameplayBoosterButton.h"

namespace game {
// A whirlwind throws everything on the board into the air.
class ShuffleBoosterButton final : public GameplayBoosterButton {
 public:
  void Reset() override;

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  void UseBooster() override;

 private:
  Routine Shuffle(float speed);

  Ref<ParticleSystem> _windParticle;
  LockHold _booster;
  FIELDS(GameplayBoosterButton, _windParticle)
};
}  // namespace game
