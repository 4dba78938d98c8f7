#include "events/jetpackride/JetpackRideCharacterController.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "foundation/helpers/Frames.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(JetpackRideCharacterController);
OPERATION(JetpackRideCharacterController, TryPlayRandomIdleVariant);

void JetpackRideCharacterController::SetState(State state) {
  _state = state;
  _animator->SetInt("State", int(state));
  state == State::Standing ? _flame->Stop() : _flame->Play();
  if (state == State::Standing) return _engineSound->Stop();
  const bool flies = state == State::Flying;
  AudioService::Instance().PlayExternal(
      *_engineSound, flies ? AudioTag::Jetpack_Ride_Rise_Loop : AudioTag::Jetpack_Ride_Hover_Loop, true);
}
// Shows the state at once, without the animation that leads into it.
void JetpackRideCharacterController::Rest(State state) {
  static constexpr const char* idle[] = {"StandingIdle", "Idle", "HoverIdle"};
  SetState(state);
  _animator->Play(idle[int(state)]);
}
void JetpackRideCharacterController::SetPosition(float height, bool stands) {
  _flight.Kill();
  Vec3 place = Object().LocalPosition();
  place.y = height;
  Object().SetLocalPosition(place);
  Rest(stands ? State::Standing : State::Hovering);
}
// Shows the state again, because the animator starts anew when another dialog has covered this one.
void JetpackRideCharacterController::Enabled() {
  if (_flight.IsActive() || _state != State::Standing) Rest(_state);
}
void JetpackRideCharacterController::Destroyed() {
  _flight.Kill();
}

JetpackRideCharacterController::Flight JetpackRideCharacterController::PlayMoveAnimation(float height, bool standsAtEnd,
                                                                                         float speed) {
  if (_state == State::Flying) return {};
  constexpr float takeOff = Frames(55), hoverTakeOff = 0.1f, fall = 0.25f, least = 0.7f, unitsPerSecond = 6.25f;
  const float way = height - Object().LocalPosition().y;
  const auto move = [&](float seconds, Ease ease) {
    return Tween::MoveLocalTo(Object(), Axis::Y, height, seconds).SetEase(ease);
  };
  _flight.Kill();
  _flight = Sequence::Create(this).SetTimeScale(speed);
  if (_state == State::Hovering && way < 0) {
    SetState(State::Standing);
    AudioService::Instance().Play(AudioTag::Jetpack_Ride_Fall_And_Reload);
    _flight.Interval(takeOff).Append(move(fall, Ease::InSine));
    return {takeOff / speed, fall / speed};
  }
  const float delay = _state == State::Standing ? takeOff : hoverTakeOff;
  const float duration = std::max(way / unitsPerSecond, least);
  SetState(State::Flying);
  _flight.Interval(delay).Append(move(duration, Ease::Linear)).Call({this, [this, standsAtEnd] {
    SetState(standsAtEnd ? State::Standing : State::Hovering);
  }});
  return {delay / speed, duration / speed};
}

void JetpackRideCharacterController::TryPlayCelebration() {
  if (_state != State::Flying) _animator->SetTrigger("Celebration");
}
void JetpackRideCharacterController::TryPlayRandomIdleVariant() {
  const int number = Random::Instance().Int(0, 10);
  if (number < 7) _animator->SetTrigger(number < 5 ? "RandomVariant1" : "RandomVariant2");
}
}  // namespace game
