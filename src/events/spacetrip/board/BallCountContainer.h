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

// How many balls the player has. Those that a step has brought count when they have flown here.
class BallCountContainer final : public Component {
 public:
  void Initialize(Callback<> onTap, int ballCount);
  // Ends the counting of those that have just arrived.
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
  int _ballCount = 0, _delayedBallCount = 0;  // the second ones are on their way
  Tween _ballCountAnimation;
  Subscription _claimed;
  FIELDS(Component, _ballCountText, _ballHitParticle, _actionButton)
};
}  // namespace game
