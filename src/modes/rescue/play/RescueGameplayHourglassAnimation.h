#pragma once
#include "ui/HourGlassAnimation.h"

namespace game {
// Runs faster and faster as the level's time runs out.
class RescueGameplayHourglassAnimation : public HourGlassAnimation {
 public:
  // Call this once for each try at a level.
  void Initialize() override;

 protected:
  float GetFillTime() const override;

 private:
  Subscription _pauseStateUpdated;
};
}  // namespace game
