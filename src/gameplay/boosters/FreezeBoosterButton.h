#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/GameplayBoosterButton.h"

namespace game {
// A shot of frost stops the time.
class FreezeBoosterButton final : public GameplayBoosterButton {
 public:
  void Reset() override;
  void Destroyed() override { _particleSequence.Kill(); }

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  void UseBooster() override;

 private:
  // Each shot stops the timer and keeps away the offer of more time until it hits, also when two are on their way.
  struct Shot {
    LockHold Time, TimeOffer;
  };
  void Shoot(float speed, std::shared_ptr<Shot> shot);
  void OnHit(Vec3 timer, Shot& shot);

  Ref<SceneObject> _referencePoint;
  Sequence _particleSequence;
  LockHold _booster;
  FIELDS(GameplayBoosterButton, _referencePoint)
};
}  // namespace game
