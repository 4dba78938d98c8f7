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

 protected:
  int GetEnabledLevel() const override;
  bool ReadyToUse() const override;
  bool IsBoosterUsable() const override;
  void UseBooster() override;

 private:
  using Group = std::vector<Ref<MatchItem>>;
  // The first `trayCount` come from the tray.
  void Collect(const Group& group, size_t trayCount, float speed);
  void Pull(MatchItem& item, int index, bool isFromTray, float boardTop, Vec3 target);
  void OnCollected(MatchItem& item);
  void OnAllCollected();
  void PlayVacuum(float speed);

  Ref<ParticleSystem> _vacuumParticle;
  Sequence _collectSequence, _particleSequence;
  LockHold _booster, _animation, _repositioning;
  FIELDS(GameplayBoosterButton, _vacuumParticle)
};
}  // namespace game
