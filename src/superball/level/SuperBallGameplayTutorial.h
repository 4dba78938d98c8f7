#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
class SuperBallGenerator;
class SuperBallItem;

// The first level with a super ball: matches fill its charger, and then the player taps his first ball.
class SuperBallGameplayTutorial final : public LevelTutorial {
 public:
  ~SuperBallGameplayTutorial() override { GiveBackCharger(); }
  Routine Start() override;

 private:
  Routine ExplainCharger();
  Routine WaitForBall();
  Routine OfferBall();
  void GiveBackCharger();

  Ref<SuperBallGenerator> _liftedCharger;
  Ref<SuperBallItem> _ball;
};
}  // namespace game
