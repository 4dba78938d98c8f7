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
  void Shoot(float speed);
  void OnHit(Vec3 timer);

  Ref<SceneObject> _referencePoint;
  Sequence _particleSequence;
  LockHold _booster, _timeOffer;
  FIELDS(GameplayBoosterButton, _referencePoint)
};
}  // namespace game
