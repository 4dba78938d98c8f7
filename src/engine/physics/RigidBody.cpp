/*
 * Holds a body's settings and gathers its forces until PhysicsWorld::Step collects them. A Solid
 * exists only while body and collider are in the world; without one, settings wait in the fields
 * for Solid::Settle and the speed reads as zero.
 */
#include "engine/physics/RigidBody.h"

#include <BulletDynamics/Dynamics/btRigidBody.h>

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(RigidBody);

void RigidBody::Refit() {
  for (Collider* collider : Object().GetAllInTree<Collider>(false)) collider->Reshape();
}
void RigidBody::Enabled() {
  Refit();
}
// A collider leaves the world together with its body.
void RigidBody::Disabled() {
  if (_solid) _solid->Of.Disabled();
  _force = _torque = Vec3(0);
}

void RigidBody::SetKinematic(bool kinematic) {
  if (kinematic == _kinematic) return;
  _kinematic = kinematic;
  _force = _torque = Vec3(0);
  if (_solid) _solid->Settle();
}
void RigidBody::SetLinearDamping(float damping) {
  _linearDamping = damping;
  if (_solid) _solid->Damp();
}

Vec3 RigidBody::Velocity() const {
  return _solid ? From(_solid->Object->getLinearVelocity()) : Vec3(0);
}
void RigidBody::SetVelocity(Vec3 velocity) {
  // Without a Solid nothing can hold the speed, so it is dropped.
  if (!_solid || _kinematic) return;
  _solid->Object->setLinearVelocity({velocity.x, velocity.y, velocity.z});
  _solid->Object->activate(true);
}

void RigidBody::AddForce(Vec3 force) {
  // Does not wake the body; Step does, if the sum is not zero.
  if (!_kinematic) _force += force;
}
void RigidBody::AddTorque(Vec3 torque) {
  if (!_kinematic) _torque += torque;
}
}  // namespace engine
