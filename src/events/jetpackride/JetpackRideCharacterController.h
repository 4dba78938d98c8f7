#pragma once
#include "assets/audio/AudioTag.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
class AudioSource;
class ParticleSystem;
}  // namespace engine

namespace game {
// The pilot with the jetpack. He stands on checkpoints and hovers between them.
class JetpackRideCharacterController final : public Component {
 public:
  // Seconds until the pilot takes off, and seconds that he flies.
  struct Flight {
    float Delay = 0, Duration = 0;
    float End() const { return Delay + Duration; }
  };
  // Puts the pilot there at once. Heights are local ones.
  void SetPosition(float height, bool stands);
  // Does nothing while the pilot is flying. If he has to fall, he always lands.
  Flight PlayMoveAnimation(float height, bool standsAtEnd, float speed);
  void TryPlayCelebration();

  void Enabled() override;
  void Destroyed() override;
  // Called by the pilot's idle animation, now and then.
  void TryPlayRandomIdleVariant();

 private:
  enum class State { Standing, Flying, Hovering };  // the animator knows their numbers
  void SetState(State state);
  void Rest(State state);

  Ref<Animator> _animator;
  Ref<ParticleSystem> _flame;
  Ref<AudioSource> _engineSound;
  State _state = State::Standing;
  Sequence _flight;
  FIELDS(Component, _animator, _flame, _engineSound)
};
}  // namespace game
