#pragma once
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/RigidBody2D.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
}

namespace game {
// The captive, in the template of his layout's wall.
class RescueGameplayCharacterController : public Component {
 public:
  engine::Animator& Animator() const;
  // The centre of the effect that shows his failure.
  SceneObject& ToonEffectPivot() const { return *_toonEffectPivot; }
  // The part that his animations move against the pile; null if he only hangs there.
  SceneObject* Barrier() const { return _barrier.Get(); }

 private:
  Ref<engine::Animator> _animator;
  Ref<SceneObject> _toonEffectPivot;
  OptionalRef<SceneObject> _barrier;
  FIELDS(Component, _animator, _toonEffectPivot, _barrier)
};

// The wall between the captive and the pile, which pushes all that is in its way. Its body and collider are missing if
// it is only a picture.
class RescueGameplayWallController : public Component {
 public:
  RescueGameplayCharacterController& Character() const { return *_character; }
  RigidBody2D* Body() const { return _body.Get(); }
  BoxCollider2D* WallCollider() const { return _wallCollider.Get(); }

 private:
  Ref<RescueGameplayCharacterController> _character;
  OptionalRef<RigidBody2D> _body;
  OptionalRef<BoxCollider2D> _wallCollider;
  FIELDS(Component, _character, _body, _wallCollider)
};

// A place in the plane, and the direction of the x axis there in degrees.
struct FlatPose {
  Vec2 Position{0};
  float Angle = 0;

  static FlatPose Of(const SceneObject& object);
  // Turn a point in this pose's own units into one in the units around it, and back.
  Vec2 ToWorld(Vec2 point) const;
  Vec2 ToLocal(Vec2 point) const;
};

// Makes the wall stand where the captive's animation shows it.
class RescueGameplayWallBarrierFollower {
 public:
  explicit RescueGameplayWallBarrierFollower(const RescueGameplayWallController& wall);
  // From now on the wall keeps its present place relative to the barrier.
  void Seat();
  // The wall stays where it is, and follows the barrier no longer.
  void Release();
  void Snap();    // at once
  void Follow();  // during the next step, so that it pushes

 private:
  FlatPose Resolve() const;

  const Ref<RigidBody2D> _body;
  const Ref<SceneObject> _barrier;
  const Ref<engine::Animator> _animator;
  FlatPose _seat;  // in the barrier's units
  bool _isSeated = false;
};
}  // namespace game
