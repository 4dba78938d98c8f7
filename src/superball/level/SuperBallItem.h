#pragma once
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "gameplay/boosters/BoosterMatchItem.h"

namespace engine {
class Animator;
class ParticleSystem;
}  // namespace engine

namespace game {
class MatchItem;

// Waits in the charger, is thrown onto the board, and strikes many things with thunder when it is tapped. Its animation
// says when what happens.
class SuperBallItem final : public BoosterMatchItem {
 public:
  static constexpr float BoardScale = 1.1f;

  void Initialize() override;
  int ItemType() const override;
  void WaitInCharger(SceneObject& charger);
  void ThrowToBoard(const BoardThrow& strength) override;
  // Not yet on the board.
  bool IsFlying() const { return _isFlying; }
  void OnRecycle() override;

  // Called by its animation.
  void OnThundersActivated();
  void OnSuperBoosterDestroyed();
  void OnSuperBoosterAnimationEnd() { Remove(); }

 private:
  void PlayBoosterEffect() override;
  bool IsInteractableWhileThrowingToBoard() const override { return true; }
  void SetBoardCollisionOnBoardEnter() override;

  Ref<Animator> _animator;
  Ref<ParticleSystem> _sparks;
  bool _isForLesson = false;  // it always lands in the same place
  bool _isFlying = false;
  std::vector<Ref<MatchItem>> _targets;
  LockHold _throwing, _rising;
  Sequence _rise;
  Task _collisionTask;
  FIELDS(BoosterMatchItem, _animator, _sparks, _isForLesson)
};
}  // namespace game
