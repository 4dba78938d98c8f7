/*
 * Ties a component to a body in the library, which Enabled creates and Disabled destroys. In
 * between, the setters reach it through `_handle`, which is null while the body is off. Forces and
 * targets are only noted here, and World2D::Step uses them up. Settle has to follow changes of
 * type or forms, because the library then computes the mass anew.
 */
#include "engine/physics2d/RigidBody2D.h"

#include "engine/physics2d/World2D.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(RigidBody2D);

constexpr float Degree = Pi / 180;

void RigidBody2D::Enabled() {
  World2D& world = *Physics2D::Instance()._world;
  b2BodyDef rules;
  rules.type = _kinematic ? b2_kinematicBody : b2_dynamicBody;
  rules.gravityScale = _gravityScale;
  rules.linearDamping = _linearDamping;
  rules.angularDamping = _angularDamping;
  rules.fixedRotation = _hasFixedRotation;
  _handle = world.Library.CreateBody(&rules);
  world.Bodies.push_back(this);
  // Otherwise a body whose object has not moved since it was switched off would count as up to
  // date, and its new handle would stay at the origin.
  _seen = 0;
  world.Follow(*this);
  Settle();
  for (Collider2D* collider : Object().GetAllInTree<Collider2D>(false)) {
    if (collider->Body() != this) continue;
    collider->Disabled();  // it may have been in the world without a body
    collider->Reshape();
  }
}
void RigidBody2D::Disabled() {
  World2D& world = *Physics2D::Instance()._world;
  // Gathered first, because Remove erases from the list that the loop walks.
  std::vector<Collider2D*> mine;
  for (const auto& shape : world.Shapes)
    if (shape->Body == this) mine.push_back(&shape->Of);
  for (Collider2D* collider : mine) world.Remove(*collider);
  std::erase(world.Bodies, this);
  world.Library.DestroyBody(std::exchange(_handle, nullptr));
  _force = Vec2(0);
  _hasTarget = false;
}

// The library computes the mass from the forms, so it is scaled to ours here.
void RigidBody2D::Settle() {
  if (_kinematic) return;
  _handle->ResetMassData();
  b2MassData mass;
  _handle->GetMassData(&mass);
  // A 2 by 2 box of density 1 has a mass of 4, so with a `_mass` of 1 its inertia shrinks to a
  // quarter.
  mass.I = mass.mass > 0 ? mass.I * _mass / mass.mass : 0;
  mass.mass = _mass;
  _handle->SetMassData(&mass);
}

bool RigidBody2D::HasLed() const {
  return _seen == Object().Version();
}

void RigidBody2D::SetKinematic(bool kinematic) {
  if (kinematic == _kinematic) return;
  _kinematic = kinematic;
  _force = Vec2(0);
  _hasTarget = false;
  if (!_handle) return;
  // A kinematic body goes on at the speed it has, so without this it would drift after the switch.
  _handle->SetLinearVelocity({0, 0});
  _handle->SetAngularVelocity(0);
  _handle->SetType(kinematic ? b2_kinematicBody : b2_dynamicBody);
  Settle();
}
void RigidBody2D::MoveTo(Vec2 position, float angle) {
  if (!_kinematic || !_handle) return;
  _target = {position, angle * Degree};
  _hasTarget = true;
  // World2D::Step does not run the library while all bodies sleep, and the target would wait.
  _handle->SetAwake(true);
}

Vec2 RigidBody2D::Velocity() const {
  return _handle ? From(_handle->GetLinearVelocity()) : Vec2(0);
}
void RigidBody2D::SetVelocity(Vec2 velocity) {
  if (_handle && !_kinematic) _handle->SetLinearVelocity(To(velocity));
}
float RigidBody2D::Spin() const {
  return _handle ? _handle->GetAngularVelocity() / Degree : 0;
}
void RigidBody2D::SetSpin(float spin) {
  if (_handle && !_kinematic) _handle->SetAngularVelocity(spin * Degree);
}

void RigidBody2D::SetMass(float mass) {
  _mass = mass;
  if (_handle) Settle();
}
void RigidBody2D::SetGravityScale(float scale) {
  _gravityScale = scale;
  if (!_handle) return;
  _handle->SetGravityScale(scale);
  _handle->SetAwake(true);
}
void RigidBody2D::AddForce(Vec2 force) {
  if (!_kinematic) _force += force;
}
}  // namespace engine
