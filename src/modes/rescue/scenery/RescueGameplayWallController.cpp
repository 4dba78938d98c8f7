#include "modes/rescue/scenery/RescueGameplayWallController.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(RescueGameplayCharacterController);
COMPONENT(RescueGameplayWallController);

engine::Animator& RescueGameplayCharacterController::Animator() const {
  return *_animator;
}

static Vec2 Turned(Vec2 way, float degrees) {
  const float angle = glm::radians(degrees), cosine = std::cos(angle), sine = std::sin(angle);
  return {way.x * cosine - way.y * sine, way.x * sine + way.y * cosine};
}
FlatPose FlatPose::Of(const SceneObject& object) {
  const Vec4 ahead = object.WorldMatrix()[0];
  return {Vec2(object.Position()), glm::degrees(std::atan2(ahead.y, ahead.x))};
}
Vec2 FlatPose::ToWorld(Vec2 point) const {
  return Position + Turned(point, Angle);
}
Vec2 FlatPose::ToLocal(Vec2 point) const {
  return Turned(point - Position, -Angle);
}

RescueGameplayWallBarrierFollower::RescueGameplayWallBarrierFollower(const RescueGameplayWallController& wall)
    : _body(wall.Body()), _barrier(wall.Character().Barrier()), _animator(&wall.Character().Animator()) {}

void RescueGameplayWallBarrierFollower::Seat() {
  if (!_body || !_barrier) return;
  const FlatPose barrier = FlatPose::Of(*_barrier), body = FlatPose::Of(_body->Object());
  _seat = {barrier.ToLocal(body.Position), body.Angle - barrier.Angle};
  _isSeated = true;
  _animator->SetMode(AnimatorMode::PhysicsStep);
}
void RescueGameplayWallBarrierFollower::Release() {
  if (std::exchange(_isSeated, false)) _animator->SetMode(AnimatorMode::Frame);
}

FlatPose RescueGameplayWallBarrierFollower::Resolve() const {
  const FlatPose barrier = FlatPose::Of(*_barrier);
  return {barrier.ToWorld(_seat.Position), barrier.Angle + _seat.Angle};
}
void RescueGameplayWallBarrierFollower::Snap() {
  if (!_isSeated || !_body || !_barrier) return;
  const auto [position, angle] = Resolve();
  SceneObject& wall = _body->Object();
  wall.SetPosition({position, wall.Position().z});
  wall.SetEuler({0, 0, angle});
}
void RescueGameplayWallBarrierFollower::Follow() {
  if (!_isSeated || !_body || !_barrier) return;
  const auto [position, angle] = Resolve();
  _body->MoveTo(position, angle);
}
}  // namespace game
