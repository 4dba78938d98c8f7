#pragma once
#include <vector>

#include "events/spacetrip/board/Blocker.h"

namespace engine {
class Animator;
class CapsuleCollider2D;
class ParticleSystem;
}  // namespace engine

namespace game {
class TypesetterTemplate;

// Throws the ball back, and scores. After the jackpot it is a blocker like any other for the rest of the shot.
class Bumper final : public Blocker {
 public:
  enum class State { Active, Jackpot, Disabled };

  void Initialize(Callback<> onHit);
  // `baseScore` is what a hit brings, `hitCount` how many there were in this shot.
  void SetState(int baseScore, int hitCount, State state);
  // Enlarges the collider until the first hit, so that no shot misses all bumpers.
  void IncreaseColliderForInitialHit();

 private:
  void OnHit(RigidBody2D& ball) override;
  void PlayHitSound() override;
  Vec2 CalculateForceVector(Vec2 ball) const override;

  Ref<TypesetterTemplate> _bumperText;
  std::vector<Ref<SceneObject>> _hitBars;  // one lights up with each hit
  Ref<Animator> _animator;
  Ref<ParticleSystem> _jackpotParticle;
  bool _isSideBumper = false;
  Callback<> _onHit;
  bool _isActive = true;
  Vec2 _initialColliderSize{0};
  FIELDS(Component, _bumperText, _hitBars, _animator, _jackpotParticle, _isSideBumper)
};
}  // namespace game
