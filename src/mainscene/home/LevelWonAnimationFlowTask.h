#pragma once
#include <map>

#include "mainscene/flow/BaseMainSceneFlowTask.h"
#include "mainscene/home/LevelWonAnimation.h"
#include "player/DelayedRewardService.h"

namespace game {
// After a won level: what was collected falls into the crate, the coins fly, the next crate comes.
class LevelWonAnimationFlowTask final : public BaseMainSceneFlowTask {
 public:
  // `coins` were already granted for the level; only their way to the counter is shown here.
  LevelWonAnimationFlowTask(std::map<int, int> collectedItems, int coins);
  // The task on the home screen's lane, or null.
  static std::shared_ptr<LevelWonAnimationFlowTask> Find();

  // Makes the things that fall, ahead of the task's turn.
  Routine GenerateItems() { return _levelWonAnimation.GenerateItems(); }
  // Keeps the coins out of the counter until they have flown there, or will not fly any more.
  void DelayCoins();

  bool ShouldLockButtons() override;
  Routine Run() override;

 protected:
  void SetSpeedMultiplier(float multiplier) override;

 private:
  void FlyCoins();

  LevelWonAnimation _levelWonAnimation;
  const int _coinAmount;
  DelayedRewardHold _delayedCoins;
};
}  // namespace game
