#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
class RigidBody2D;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The ball that the player shoots. Between two shots it lies on the slingshot.
class Ball final : public Component {
 public:
  void Initialize(int ballCount);
  void Shoot(float force);
  // Called when the ball has landed, and rolls out.
  void SlowDown();
  // Lets the next ball pop up, if there is one.
  void ResetState(int ballCount);
  // Draws the ball lower by `way`, where the pulled slingshot holds it.
  void SetPull(float way) { _picture->SetLocalPosition({0, -way, 0}); }
  void SetBaseSortingOrder(int order) { _baseSortingOrder = order; }

  // The ball flies on after another dialog has hidden the board.
  void Enabled() override;
  void Update() override;
  void Destroyed() override { _initialSequence.Kill(); }

 private:
  RigidBody2D& Body() const;
  void DisappearAndStopBall();
  void EndFlight();
  Routine CheckStuck();

  Ref<SceneObject> _picture;
  Ref<SpriteRenderer> _ballSprite;
  Ref<ParticleSystem> _trailParticle;
  Vec3 _initialPosition{0};
  int _baseSortingOrder = 0;
  Sequence _initialSequence;
  bool _isFlying = false;
  RoutineHandle _stuckCheck;
  FIELDS(Component, _picture, _ballSprite, _trailParticle)
};
}  // namespace game
