/*
 * Gives the captive its behaviour for each layout. Create picks the strategy; those defined here
 * start their first animation in the constructor, move the barrier follower in the physics ticks,
 * and supply the times of the ending. They differ in when the barrier follows: on the bridge while
 * winning, for Atlas while playing until a loss starts, for the arc in both phases.
 */
#include "modes/rescue/scenery/RescueCharacterStrategy.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/scenery/RescueGameplaySLayoutCharacterStrategy.h"

namespace game {
// Keeps the address of the wall without owning it, so the wall must outlive the strategy.
RescueCharacterStrategy::RescueCharacterStrategy(RescueGameplayWallController& wall)
    : _wall(&wall), _barrierFollower(wall) {}

namespace {
// The captive hangs on a bridge until the level is won.
class WallBridgeCharacter final : public RescueCharacterStrategy {
 public:
  explicit WallBridgeCharacter(RescueGameplayWallController& wall) : RescueCharacterStrategy(wall) {
    Character().Animator().Play("Struggle");
  }
  float WallT() const override { return 0; }
  bool DrivesWallProgress() const override { return false; }
  void OnWinningPhysicsTick() override { _barrierFollower.Follow(); }
  void OnWinStarted() override { _barrierFollower.Seat(); }
  void OnWinCompleted() override { _barrierFollower.Release(); }
  std::string WinTrigger() const override { return "WallBridgeWin"; }
  // In the three tables of times here the door opens before the win completes, and a loss runs
  // from FailToonStarts through IrisStarts to LossCompletes: here 62 / 60, about 1.03, then 2.85,
  // then about 3.12.
  RescueEndingTimes Times() const override {
    return {.DoorOpens = 113 / 60.f,
            .WinCompletes = 185 / 60.f,
            .FailToonStarts = 62 / 60.f,
            .IrisStarts = 2.85f,
            .LossCompletes = 3.1166666f};
  }
};

// The captive carries the whole pile.
class AtlasCharacter final : public RescueCharacterStrategy {
 public:
  explicit AtlasCharacter(RescueGameplayWallController& wall) : RescueCharacterStrategy(wall) {
    auto& animator = Character().Animator();
    animator.Play("AtlasIdle");
    // Brings the captive into the first pose of AtlasIdle without letting time pass, before the
    // barrier is seated.
    animator.Advance(0);
    _barrierFollower.Seat();
  }
  float WallT() const override { return 0; }
  bool DrivesWallProgress() const override { return false; }
  void OnPlayingPhysicsTick() override {
    // Once a loss has started the barrier no longer follows, whereas ArcCharacter goes on
    // following.
    if (!_loseStarted) _barrierFollower.Follow();
  }
  std::string WinTrigger() const override { return "AtlasWin"; }
  RescueEndingTimes Times() const override {
    return {.DoorOpens = 0,
            .WinCompletes = 209 / 60.f,
            .FailToonStarts = 41 / 60.f,
            .IrisStarts = 2.2833333f,
            .LossCompletes = 2.6833334f};
  }
};

// The captive holds rocks off, and stands easier each time the farthest of them has come down a little.
class ArcCharacter final : public RescueCharacterStrategy {
 public:
  explicit ArcCharacter(RescueGameplayWallController& wall) : RescueCharacterStrategy(wall) {
    auto& animator = Character().Animator();
    animator.Play("Idle1");
    _barrierFollower.Seat();
    animator.Advance(0);
    _barrierFollower.Snap();
  }
  void OnPlayingPhysicsTick() override {
    _barrierFollower.Follow();
    // The bound is tested first, because _changes is the index into ChangeAt below.
    if (_loseStarted || _changes >= std::size(ChangeAt)) return;
    auto& animator = Character().Animator();
    const float backmost = RescueGameplayAreaService::Instance().GetBackmostRockT();
    // A negative value causes no change. If the rock drops from 1 to 0.88 in one tick, both marks
    // are passed, but the second change waits until the first trigger is no longer set.
    if (backmost < 0 || backmost > ChangeAt[_changes] || animator.IsTriggerSet("ProgressIdle")) return;
    animator.SetTrigger("ProgressIdle");
    ++_changes;
  }
  void OnWinningPhysicsTick() override { _barrierFollower.Follow(); }
  RescueEndingTimes Times() const override {
    return {.DoorOpens = 104 / 60.f,
            .WinCompletes = 3.6f,
            .FailToonStarts = 158 / 60.f,
            .IrisStarts = 4.2333336f,
            .LossCompletes = 4.6333337f};
  }

 private:
  static constexpr float ChangeAt[] = {0.95f, 0.9f};
  size_t _changes = 0;
};
}  // namespace

// Gives null for None and for a value outside the enum, so the caller must be ready for no
// strategy. Only the S layout uses push.
std::unique_ptr<RescueCharacterStrategy> RescueCharacterStrategy::Create(RescueLevelLayoutType type,
                                                                         RescueGameplayWallController& wall,
                                                                         const RescueLevelWallPushConfig& push) {
  switch (type) {
    case RescueLevelLayoutType::S:
      return std::make_unique<RescueGameplaySLayoutCharacterStrategy>(wall, push);
    case RescueLevelLayoutType::ArcWall:
      return std::make_unique<ArcCharacter>(wall);
    case RescueLevelLayoutType::WallBridge:
      return std::make_unique<WallBridgeCharacter>(wall);
    case RescueLevelLayoutType::Atlas:
      return std::make_unique<AtlasCharacter>(wall);
    case RescueLevelLayoutType::None:
      return nullptr;
  }
  return nullptr;
}
}  // namespace game
