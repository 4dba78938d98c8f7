#include "events/spacetrip/board/Ball.h"

#include "engine/core/Clock.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/Blocker.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(Ball);

RigidBody2D& Ball::Body() const {
  return *Object().Get<RigidBody2D>();
}
void Ball::Initialize(int ballCount) {
  Body().SetGravityScale(SpaceTripConfig::BallGravityScale);
  _initialPosition = Object().LocalPosition();
  if (ballCount < 1) DisappearAndStopBall();
}
void Ball::Update() {
  _ballSprite->SetOrder(_baseSortingOrder + DepthOrder(Object()));
}

void Ball::Shoot(float force) {
  _initialSequence.Complete();
  Body().AddForce({0, force});
  _isFlying = true;
  _stuckCheck = Start(CheckStuck());
}
void Ball::Enabled() {
  if (_isFlying) _stuckCheck = Start(CheckStuck());
}
void Ball::EndFlight() {
  _isFlying = false;
  _stuckCheck.Stop();
}
// A ball that hardly moves for a while is pushed up and towards the middle.
Routine Ball::CheckStuck() {
  constexpr float leastWay = 0.75f, patience = 1.5f, up = 550, aside = 250;
  float way = 0, seconds = 0;
  for (Vec3 last = Object().LocalPosition();;) {
    co_await NextFrame();
    const Vec3 now = Object().LocalPosition();
    way += glm::distance(now, std::exchange(last, now));
    seconds += Clock::Instance().FrameTime();
    if (way < leastWay && seconds < patience) continue;
    if (way < leastWay) {
      LogManager::LogWarning(LogTag::SpaceTrip, "Ball is stuck! Applying force to fix it.");
      Body().AddForce({now.x < 0 ? aside : -aside, up});
    }
    way = seconds = 0;
  }
}
void Ball::SlowDown() {
  constexpr float share = 1 / 3.25f;
  EndFlight();
  Body().SetVelocity(Body().Velocity() * share);
}

void Ball::DisappearAndStopBall() {
  EndFlight();
  _trailParticle->Stop();
  Body().SetKinematic(true);
  Object().SetLocalPosition(_initialPosition - Vec3(0, 0.525f, 0));
}
void Ball::ResetState(int ballCount) {
  DisappearAndStopBall();
  _initialSequence.Kill();
  if (ballCount < 1) return;
  const auto to = [this](float above, float seconds, Ease ease) {
    return Tween::MoveLocalTo(Object(), Axis::Y, _initialPosition.y + above, seconds).SetEase(ease);
  };
  const auto makeReady = [this] {
    Object().SetLocalPosition(_initialPosition);
    Body().SetKinematic(false);
    _trailParticle->Play();
  };
  _initialSequence = Sequence::Create(this)
                         .Append(to(0.25f, 0.25f, Ease::OutSine))
                         .Append(to(0, 0.15f, Ease::InSine))
                         .Append(to(0.085f, 0.1f, Ease::OutSine))
                         .Append(to(0, 0.085f, Ease::InSine))
                         .OnComplete({this, makeReady});
}
}  // namespace game
