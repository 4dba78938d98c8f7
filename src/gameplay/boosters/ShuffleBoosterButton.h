#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/GameplayBoosterButton.h"

namespace game {
// A whirlwind throws everything on the board into the air.
class ShuffleBoosterButton final : public GameplayBoosterButton {
 public:
  void Reset() override;
  void Destroyed() override { StopEffects(); }

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  void UseBooster() override;

 private:
  // Items pass through each other from the throw until it is over; one task does all three, so that they always bump
  // again in the end.
  Routine Shuffle(float speed);
  void StopEffects();

  Ref<ParticleSystem> _windParticle;
  Task _shuffleTask;
  LockHold _booster;
  FIELDS(GameplayBoosterButton, _windParticle)
};
}  // namespace game
