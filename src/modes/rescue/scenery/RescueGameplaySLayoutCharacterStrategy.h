#pragma once
#include "modes/rescue/scenery/RescueCharacterStrategy.h"
#include "modes/rescue/scenery/RescueGameplayWallRockBreaker.h"

namespace game {
// The captive pushes his wall along three shelves, as far as the pile gives way, and leaps down with it between them.
class RescueGameplaySLayoutCharacterStrategy final : public RescueCharacterStrategy {
 public:
  RescueGameplaySLayoutCharacterStrategy(RescueGameplayWallController& wall, const RescueLevelWallPushConfig& push);

  float WallT() const override { return _wallT; }
  void OnPlayingPhysicsTick() override;
  void OnWinningPhysicsTick() override;
  RescueEndingTimes Times() const override;
  void OnWinStarted() override;
  void OnWinCompleted() override { _barrierFollower.Release(); }
  // The captive cannot begin it in the air.
  bool CanPlayLoseAnimation() const override { return !_isJumping; }

 private:
  bool CanPushWall();
  bool HasRoomToPush() const;
  float NextWallT();
  void BeginJump();
  float StepJump();
  void EndJump();
  SceneObject& Body() const { return _wall->Body()->Object(); }

  const RescueLevelWallPushConfig _push;
  const Vec3 _standsAt;  // relative to the wall's body
  const Quat _standsTurned;
  const float _wholeArea;
  RescueGameplayWallRockBreaker _rockBreaker;
  float _wallT = 1;
  bool _isPushing = false;      // in the last step
  bool _pushRequested = false;  // of the animator, which needs a moment to lean on the wall
  bool _isJumping = false;
  size_t _jump = 0;  // the running one, or the next
  float _jumpTime = 0;
};
}  // namespace game
