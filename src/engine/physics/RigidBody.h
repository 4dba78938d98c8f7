#pragma once
#include "engine/scene/Component.h"

namespace engine {
struct Solid;

// Lets an object fall, push and be pushed. Its shape is the one collider on or below it. When code moves the object,
// directly or through a parent, the body follows.
class RigidBody : public Component {
 public:
  // A kinematic body moves only when code moves its object; others bump into it. Switching back wakes it.
  bool IsKinematic() const { return _kinematic; }
  void SetKinematic(bool kinematic);
  // How quickly the body slows down by itself: within a second, its speed falls to exp(-damping) of what it was.
  float LinearDamping() const { return _linearDamping; }
  void SetLinearDamping(float damping);
  Vec3 Velocity() const;  // units in a second
  void SetVelocity(Vec3 velocity);

  // Both act during the whole next step, and only then. Several calls add up.
  void AddForce(Vec3 force);
  void AddTorque(Vec3 torque);

  void Enabled() override;
  void Disabled() override;

 private:
  friend struct PhysicsWorld;
  friend struct Solid;
  void Refit();

  Solid* _solid = nullptr;
  Vec3 _force{0}, _torque{0};

  bool _kinematic = false;
  float _mass = 1, _linearDamping = 0, _angularDamping = 0.05f, _friction = 0.6f, _bounciness = 0;
  FIELDS(Component, _kinematic, _mass, _linearDamping, _angularDamping, _friction, _bounciness)
};
}  // namespace engine
