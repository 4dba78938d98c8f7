#pragma once
#include "engine/scene/Component.h"

class b2Body;

namespace engine {
struct World2D;

// Lets an object fall, push and be pushed in the flat world. All colliders on and below it are its shape, up to the
// next body. When code moves the object, directly or through a parent, the body follows.
class RigidBody2D : public Component {
 public:
  // A kinematic body moves only when code moves it; others bump into it. It is noticed only by triggers on bodies that
  // are not kinematic.
  bool IsKinematic() const { return _kinematic; }
  void SetKinematic(bool kinematic);
  // Brings a kinematic body there during the next step, so that it pushes what is in its way.
  void MoveTo(Vec2 position, float angle);

  Vec2 Velocity() const;  // units in a second
  void SetVelocity(Vec2 velocity);
  float Spin() const;  // degrees in a second
  void SetSpin(float spin);
  float Mass() const { return _mass; }
  void SetMass(float mass);
  // How much of the world's gravity it feels.
  void SetGravityScale(float scale);

  // Acts during the whole next step, and only then. Several calls add up.
  void AddForce(Vec2 force);

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Physics2D;
  friend struct Shape2D;
  friend struct World2D;
  // Must be called after a change of the mass or the forms.
  void Settle();
  bool HasLed() const;

  b2Body* _handle = nullptr;
  unsigned _seen = 0;  // version of the object's transform that was last read or written
  Vec2 _force{0};
  struct Pose {
    Vec2 Position{0};
    float Angle = 0;  // radians
  };
  Pose _last;               // before the last step, for drawing
  Pose _target;             // of MoveTo
  bool _hasTarget = false;  // MoveTo was called since the last step

  bool _kinematic = false;
  float _mass = 1, _gravityScale = 1, _linearDamping = 0, _angularDamping = 0.05f;
  bool _hasFixedRotation = false;
  FIELDS(Component, _kinematic, _mass, _gravityScale, _linearDamping, _angularDamping, _hasFixedRotation)
};
}  // namespace engine
