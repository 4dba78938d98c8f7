#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "events/spacetrip/board/SpaceTripConfig.h"
#include "foundation/Namespace.h"

namespace engine {
class Collider2D;
class RigidBody2D;
}  // namespace engine

namespace game {
// Draws things lower on the screen above those that stand higher. The order is within a dialog.
int DepthOrder(const SceneObject& object);

// Pushes whatever touches it away from the position of its object. The object of a wall stands far outside the board.
class Blocker : public Component {
 public:
  void Initialize(const SpaceTripConfig::BlockerConfig& config);

 protected:
  virtual void OnHit(RigidBody2D& ball);
  virtual void PlayHitSound();
  // The direction in which the ball leaves, of length 1.
  virtual Vec2 CalculateForceVector(Vec2 ball) const;
  void SetConfig(const SpaceTripConfig::BlockerConfig& config) { _config = config; }

 private:
  SpaceTripConfig::BlockerConfig _config = SpaceTripConfig::Blocker;
  Subscription _touched;
};

// Turns a direction by that many degrees.
Vec2 Turned(Vec2 direction, float degrees);
}  // namespace game
