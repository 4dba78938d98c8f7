#pragma once
#include "ui/HourGlassAnimation.h"

namespace game {
// Runs faster and faster as the level's time runs out.
class GamePlayHourglassAnimation : public HourGlassAnimation {
 public:
  // Once for each try at a level.
  void Initialize() override;
  // `remaining` is the share of the level's time that is left.
  static float FillTimeOfLevel(float remaining);

 protected:
  float GetFillTime() const override;

 private:
  Subscription _pauseStateUpdated;
};
}  // namespace game
