#pragma once
#include <memory>
#include <string>

#include "modes/rescue/layout/RescueLayout.h"
#include "modes/rescue/scenery/RescueGameplayWallController.h"

namespace game {
// When things happen at the end of a level, in seconds after its animation has begun.
struct RescueEndingTimes {
  float DoorOpens, WinCompletes;
  float FailToonStarts, IrisStarts, LossCompletes;
};

// How the captive of one layout behaves, and how far his wall has come.
class RescueCharacterStrategy {
 public:
  // Null for RescueLevelLayoutType::None.
  static std::unique_ptr<RescueCharacterStrategy> Create(RescueLevelLayoutType type, RescueGameplayWallController& wall,
                                                         const RescueLevelWallPushConfig& push);
  virtual ~RescueCharacterStrategy() = default;

  // Where on its path the wall stands, from 1 towards 0.
  virtual float WallT() const { return 1; }
  // Whether the wall moves along its path while the level is played.
  virtual bool DrivesWallProgress() const { return true; }
  // Called with each step of physics: the first while the level is played, the second while the win animation plays.
  virtual void OnPlayingPhysicsTick() {}
  virtual void OnWinningPhysicsTick() {}

  virtual RescueEndingTimes Times() const = 0;
  virtual std::string WinTrigger() const { return "Win"; }
  virtual void OnWinStarted() {}
  virtual void OnWinCompleted() {}
  // The lose animation waits while this is false.
  virtual bool CanPlayLoseAnimation() const { return true; }
  void OnLoseStarted() { _loseStarted = true; }

  RescueGameplayCharacterController& Character() const { return _wall->Character(); }

 protected:
  explicit RescueCharacterStrategy(RescueGameplayWallController& wall);

  const Ref<RescueGameplayWallController> _wall;
  RescueGameplayWallBarrierFollower _barrierFollower;
  bool _loseStarted = false;
};
}  // namespace game
