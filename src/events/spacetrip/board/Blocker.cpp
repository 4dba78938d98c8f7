/*
 * Pushes a rigid body that touches it away from its own position, with a force taken from a config
 * and varied at random. Initialize stores the config, subscribes to the collider and moves the
 * renderers to a draw order that depends on height. From then on a touch runs OnHit, which gets
 * the direction from CalculateForceVector and the sound from PlayHitSound. These three are
 * virtual, so a subclass can replace one step and keep the others.
 */
#include "events/spacetrip/board/Blocker.h"

#include <AudioTags.h>

#include <cmath>

#include "engine/drawing/Renderer.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/SpaceTripRandomService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(Blocker);

// An object at y 0 gets 161, one half a screen height above gets 81, one half a screen height
// below 241. Beyond that the clamp holds the order at these ends.
int DepthOrder(const SceneObject& object) {
  constexpr float lowest = 81, highest = 241;
  const float height = CameraService::Instance().ScreenHeight();
  return int(std::ceil(lowest + (highest - lowest) * Clamp01(0.5f - object.Position().y / height)));
}

Vec2 Turned(Vec2 direction, float degrees) {
  const float angle = degrees * Pi / 180, sine = std::sin(angle), cosine = std::cos(angle);
  return {direction.x * cosine - direction.y * sine, direction.x * sine + direction.y * cosine};
}

void Blocker::Initialize(const SpaceTripConfig::BlockerConfig& config) {
  SetConfig(config);
  _touched = Object().Get<Collider2D>()->Touched.Subscribe({this, [this](Collider2D& other) {
    if (RigidBody2D* ball = other.Body()) OnHit(*ball);
  }});
  // The blocker's own renderers keep their order among each other.
  const auto renderers = Object().GetAllInTree<Renderer>();
  if (renderers.empty()) return;
  // With orders 5 and 7 and a wanted order of 161 the shift is 156, which gives 161 and 163.
  const int shift = DepthOrder(Object()) - renderers.front()->Order();
  for (Renderer* renderer : renderers) renderer->SetOrder(renderer->Order() + shift);
}

void Blocker::OnHit(RigidBody2D& ball) {
  const Vec2 place = ball.Object().Position();
  const bool isFromBelow = _config.HasBottomHit && Object().Position().y - place.y >= _config.BottomThreshold;
  // The random part only adds: a RandomForce of 0.2 gives between 1 and 1.2 times the configured
  // force.
  const float force = (isFromBelow ? _config.ForceBottom : _config.Force) *
                      (1 + SpaceTripRandomService::Instance().Random(0, _config.RandomForce));
  ball.AddForce(CalculateForceVector(place) * force);
  if (_config.Haptic) HapticFeedbackService::Instance().PlayHapticFeedback(*_config.Haptic);
  PlayHitSound();
}
void Blocker::PlayHitSound() {
  AudioService::Instance().Play(AudioTag::Ball_Default_Hit);
}
Vec2 Blocker::CalculateForceVector(Vec2 ball) const {
  // AngleRandomRange is the full width of the spread, so 20 turns the direction by at most 10
  // degrees to either side.
  const float range = _config.AngleRandomRange / 2;
  return Turned(Vec2(Normalized(Vec3(ball - Vec2(Object().Position()), 0))),
                SpaceTripRandomService::Instance().Random(-range, range));
}
}  // namespace game
