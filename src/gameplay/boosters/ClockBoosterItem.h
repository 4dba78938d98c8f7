#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/BoosterMatchItem.h"

namespace game {
// Adds a few seconds to the timer.
class ClockBoosterItem final : public BoosterMatchItem {
 public:
  int ItemType() const override;
  void OnRecycle() override;

 protected:
  void PlayBoosterEffect() override;

 private:
  LockHold _timeOffer;
};
}  // namespace game
