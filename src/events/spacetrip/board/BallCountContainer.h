#pragma once
#include "engine/core/Event.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
class ActionButton;
class TypesetterTemplate;

// Shows how many balls the player has. Balls that are the reward of a step count when they have flown here.
class BallCountContainer final : public Component {
 public:
  void Initialize(Callback<> onTap, int ballCount);
  // Also ends the animation of PlayBallCountAnimation.
  void SetBallCount(int count);
  void AddDelayedBallCount(int count);
  void PlayBallCountAnimation(int count);
  ActionButton& Button() const;
  void Destroyed() override { _ballCountAnimation.Kill(); }

 private:
  void UpdateBallCountView();

  Ref<TypesetterTemplate> _ballCountText;
  Ref<ParticleSystem> _ballHitParticle;
  Ref<ActionButton> _actionButton;
  int _ballCount = 0, _delayedBallCount = 0;  // delayed balls are still flying
  Tween _ballCountAnimation;
  Subscription _claimed;
  FIELDS(Component, _ballCountText, _ballHitParticle, _actionButton)
};
}  // namespace game
