#pragma once
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/GameplayBoosterButton.h"

namespace game {
class MatchItem;

// Pulls three items of a goal into itself, out of the tray first.
class MagnetBoosterButton final : public GameplayBoosterButton {
 public:
  void Reset() override;
  void Destroyed() override { StopEffects(); }

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  bool IsBoosterUsable() const override;
  void UseBooster() override;

 private:
  using Group = std::vector<Ref<MatchItem>>;
  void Collect(const Group& group, float speed);
  void Pull(MatchItem& item, int index, float boardTop, Vec3 target);
  void OnCollected(MatchItem& item);
  void OnAllCollected();
  void PlayVacuum(float speed);
  void StopEffects();

  Ref<ParticleSystem> _vacuumParticle;
  Sequence _collectSequence, _particleSequence;
  Task _collectWaitTask;
  Group _group;  // taken off the board and the tray, and not yet gone
  LockHold _booster, _animation, _repositioning;
  FIELDS(GameplayBoosterButton, _vacuumParticle)
};
}  // namespace game
