/*
 * Keeps scene objects and Bullet's bodies in agreement. A Solid ties one collider, and the body
 * that it belongs to if there is one, to a hull in the Bullet world. PhysicsWorld::Step first lets
 * each Solid take over what code has moved, hands gathered forces to Bullet, runs one step, writes
 * the new poses back and then reports entered triggers. The transform version that a Solid
 * remembers tells moves by code from its own. Solid's constructor and destructor set and clear the
 * pointers that collider and body hold to it.
 */
#include "engine/physics/PhysicsWorld.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <cmath>

#include "engine/physics/Hull.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
namespace {
// Relies on the user pointer that Solid::Fit sets when it makes the Bullet object.
Solid& SolidOf(const btCollisionObject& object) {
  return *static_cast<Solid*>(object.getUserPointer());
}

// Also asks PhysicsWorld::MayTouch whether two objects may touch.
class Dispatcher : public btCollisionDispatcher {
 public:
  Dispatcher(btCollisionConfiguration* configuration, const PhysicsWorld& world)
      : btCollisionDispatcher(configuration), _world(world) {}
  bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override {
    return btCollisionDispatcher::needsCollision(a, b) && _world.MayTouch(SolidOf(*a), SolidOf(*b));
  }

 private:
  const PhysicsWorld& _world;
};

// The library looks only for contacts between groups that accept each other. Triggers accept none, because
// LookAfterTriggers checks them.
enum Group { Still = 1, Moving = 2, Trigger = 4 };

// Bullet takes its collision algorithms from a pool with elements of one size, so the pool must
// know how large a hull contact is.
btDefaultCollisionConstructionInfo Pools() {
  btDefaultCollisionConstructionInfo info;
  info.m_customCollisionAlgorithmMaxElementSize = HullContactSize();
  return info;
}
}  // namespace

// Both objects must have convex shapes. Distance measures the bare shapes without their margins
// and returns false when it finds no gap, which counts as touching. Otherwise the gap is held
// against both margins: with 0.04 each, a gap of 0.05 touches and one of 0.09 does not.
bool Touch(const btCollisionObject& a, const btCollisionObject& b) {
  const auto &shapeA = static_cast<const btConvexShape&>(*a.getCollisionShape()),
             &shapeB = static_cast<const btConvexShape&>(*b.getCollisionShape());
  const btTransform &atA = a.getWorldTransform(), &atB = b.getWorldTransform();
  btGjkEpaSolver2::sResults found;
  return !btGjkEpaSolver2::Distance(&shapeA, atA, &shapeB, atB, atA.getOrigin() - atB.getOrigin(), found) ||
         found.distance <= shapeA.getMargin() + shapeB.getMargin();
}

// _centre is worked out from the member _corners, as the parameter has been moved from by then;
// _corners must therefore stay declared before _centre.
Solid::Solid(PhysicsWorld& world, Collider& of, RigidBody* body, std::vector<Vec3> corners)
    : World(world), Of(of), Body(body), _corners(std::move(corners)), _centre(CentreOfMass(_corners)) {
  Of._solid = this;
  if (Body) Body->_solid = this;
}
Solid::~Solid() {
  if (Object) World.Bullet->removeRigidBody(Object.get());
  Of._solid = nullptr;
  if (Body) Body->_solid = nullptr;
}

bool Solid::IsTrigger() const {
  const auto* box = dynamic_cast<const BoxCollider*>(&Of);
  return box && box->Role() == BoxRole::Trigger;
}
SceneObject& Solid::Mover() const {
  return Body ? Body->Object() : Of.Object();
}

// Moves the centre of mass to the origin, where Bullet expects it, then scales in the collider's
// axes and turns the result into the mover's axes.
void Solid::Fit(Vec3 scale, const Quat& turn) {
  _scale = scale;
  _turn = turn;
  std::vector<Vec3> corners;
  for (const Vec3 corner : _corners) corners.push_back(turn * (scale * (corner - _centre)));
  auto shape = MakeHull(corners);
  if (Object) {
    // Contacts found with the old shape would otherwise live on.
    World.Forget(*this);
    Object->setCollisionShape(shape.get());
  } else {
    // Mass 0 makes the object static for Bullet. The 1 only marks it as movable until Settle sets
    // the real mass.
    Object = std::make_unique<btRigidBody>(Body ? 1.f : 0.f, nullptr, shape.get());
    Object->setUserPointer(this);
  }
  // The old shape is freed here, so the object must already point to the new one.
  Shape = std::move(shape);
  Settle();
}

// The library wants the share of the speed that a whole second takes away.
void Solid::Damp() {
  // A damping of 0.05 becomes about 0.049, and one of 2 about 0.86. The result stays below 1
  // however strong the damping is.
  Object->setDamping(1 - std::exp(-Body->_linearDamping), 1 - std::exp(-Body->_angularDamping));
}

void Solid::Settle() {
  if (!Body) return;
  const bool isKinematic = Body->_kinematic;
  btVector3 inertia(0, 0, 0);
  if (!isKinematic) Shape->calculateLocalInertia(Body->_mass, inertia);
  Object->setMassProps(isKinematic ? 0 : Body->_mass, inertia);
  Object->updateInertiaTensor();
  // Must follow setMassProps, which marks an object of mass 0 as static; this replaces that mark
  // with the kinematic one.
  Object->setCollisionFlags(isKinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
  // Bullet keeps gravity as a force, so the mass has to be set before.
  Object->setGravity(World.Bullet->getGravity());
  Damp();
  Object->setFriction(Body->_friction);
  Object->setRestitution(Body->_bounciness);
  if (isKinematic) {
    Object->setLinearVelocity({0, 0, 0});
    Object->setAngularVelocity({0, 0, 0});
  }
  // Without `true`, Bullet would not wake a kinematic object.
  Object->activate(true);
  World.WakeNeighbours(*this);
}

// Layer and transform are checked apart, because a change of layer need not come with a new
// version.
void Solid::Follow() {
  const SceneObject& object = Of.Object();
  if (const int layer = object.Layer(); layer != Layer) {
    // If both layers ignore the same layers, the present contacts remain valid.
    if (Object && World.Layers.Ignored[layer] != World.Layers.Ignored[Layer]) World.Forget(*this);
    Layer = layer;
  }
  const unsigned version = object.Version();
  // Add needs its first call to get past this line, since Fit makes the Bullet object further
  // down.
  if (version == _seen) return;
  _seen = version;

  const SceneObject& mover = Mover();
  const Quat against = glm::conjugate(mover.Rotation());
  const Vec3 scale = object.WorldScale(), centre = object.ToWorld(_centre);
  const Quat turn = against * object.Rotation();
  _offset = against * (centre - mover.Position());
  const bool isNew = !Object;
  // A mere move keeps the hull. The dot product is taken without its sign because q and -q are the
  // same rotation; the limit lets about 0.16 degrees pass.
  if (isNew || glm::distance(scale, _scale) > 1e-4f || std::abs(glm::dot(turn, _turn)) < 1 - 1e-6f) Fit(scale, turn);
  // The broadphase still has the box of the old place here, so this wakes what rested on the solid
  // before it moved.
  if (!isNew) World.WakeNeighbours(*this);
  const Quat q = mover.Rotation();
  // The object stands at the centre of mass but has the mover's rotation, as the hull already
  // contains the collider's own turn. Bullet's quaternion takes w last, ours takes it first.
  const btTransform at({q.x, q.y, q.z, q.w}, To<btVector3>(centre));
  Object->setWorldTransform(at);
  Object->setInterpolationWorldTransform(at);  // or the jump would count as speed
  // Both ends of the drawn movement are now the new place, so a jump is not drawn as a slide.
  Last = {mover.Position(), q};
  if (Body) Object->activate(true);
  if (!isNew) World.Bullet->updateSingleAabb(Object.get());
}

void Solid::Lead() {
  const btTransform& at = Object->getWorldTransform();
  const btQuaternion turn = at.getRotation();
  const Quat rotation(turn.w(), turn.x(), turn.y(), turn.z());
  // Undoes _offset: if the centre of mass lies 1 above the mover and the body tips by 90 degrees,
  // the mover ends up 1 to the side of the centre.
  Mover().SetPose(From(at.getOrigin()) - rotation * _offset, rotation);
  // Otherwise the next Follow would take this move for one made by code, and reset the body's
  // pose.
  _seen = Of.Object().Version();
}

bool Solid::HasLed() const {
  return _seen == Of.Object().Version();
}

// The members are made in the order of their declaration, since later ones take pointers to
// earlier ones. They go in reverse, so Bullet is gone before the parts that it uses.
PhysicsWorld::PhysicsWorld()
    : Configuration(std::make_unique<btDefaultCollisionConfiguration>(Pools())),
      Dispatcher(std::make_unique<engine::Dispatcher>(Configuration.get(), *this)),
      Contacts(MakeHullContacts(*Dispatcher)),
      Pairs(std::make_unique<btDbvtBroadphase>()),
      Solver(std::make_unique<btSequentialImpulseConstraintSolver>()),
      Bullet(
          std::make_unique<btDiscreteDynamicsWorld>(Dispatcher.get(), Pairs.get(), Solver.get(), Configuration.get())) {
  Bullet->setGravity({0, -9.81f, 0});
  // Bullet then refreshes the boxes of active objects only, which is why Solid::Follow updates the
  // box of a moved solid itself.
  Bullet->setForceUpdateAllAabbs(false);
}
PhysicsWorld::~PhysicsWorld() = default;

// A collider whose body is not awake, or that has no corners, is left out without an error.
// RigidBody::Enabled calls Reshape on the colliders later.
void PhysicsWorld::Add(Collider& collider) {
  RigidBody* body = collider.Body();
  if (body && !body->IsAwake()) return;
  auto corners = collider.Corners();
  if (corners.empty()) return;
  Assert(!body || !body->_solid, "a body has one collider only: " + collider.Name());
  Solid& solid = *Solids.emplace_back(std::make_unique<Solid>(*this, collider, body, std::move(corners)));
  // Must come before addRigidBody, because it makes the Bullet object and puts it in place.
  solid.Follow();
  // Being a trigger counts before having a body. Still solids accept only moving ones, so two
  // still ones are never paired.
  const int group = solid.IsTrigger() ? Trigger : body ? Moving : Still;
  Bullet->addRigidBody(solid.Object.get(), group, group == Moving ? Still | Moving : group == Still ? Moving : 0);
}
void PhysicsWorld::Remove(Collider& collider) {
  const auto place = std::find_if(Solids.begin(), Solids.end(), [&](auto& solid) { return &solid->Of == &collider; });
  if (place == Solids.end()) return;
  // Needs the solid's box, so it comes before the erase.
  WakeNeighbours(**place);
  // InTriggers holds bare pointers. One left behind could later match a new Solid at the same
  // address, whose entry would then go unreported.
  if ((*place)->IsTrigger())
    for (const auto& solid : Solids) std::erase(solid->InTriggers, place->get());
  Solids.erase(place);
}

void PhysicsWorld::Follow() {
  for (const auto& solid : Solids) solid->Follow();
}

bool PhysicsWorld::MayTouch(const Solid& a, const Solid& b) const {
  return Layers.MayMeet(a.Layer, b.Layer) && !a.Of.Ignores(b.Of);
}
// Drops the cached contacts but not the pairs, so Bullet can build them afresh. A solid that is
// not in the world yet has no proxy. Waking it matters because Bullet skips pairs in which both
// sleep.
void PhysicsWorld::Forget(Solid& solid) {
  if (btBroadphaseProxy* proxy = solid.Object->getBroadphaseHandle())
    Pairs->getOverlappingPairCache()->cleanProxyFromPairs(proxy, Dispatcher.get());
  solid.Object->activate();
}

// Goes by bounding boxes, so it also wakes things that are near without touching. Triggers support
// nothing and wake nobody.
void PhysicsWorld::WakeNeighbours(const Solid& solid) {
  struct Waker : btBroadphaseAabbCallback {
    bool process(const btBroadphaseProxy* proxy) override {
      static_cast<btCollisionObject*>(proxy->m_clientObject)->activate();
      return true;
    }
  } waker;
  btVector3 min, max;
  const btBroadphaseProxy* proxy = solid.Object->getBroadphaseHandle();
  if (!proxy || solid.IsTrigger()) return;
  Pairs->getAabb(const_cast<btBroadphaseProxy*>(proxy), min, max);
  Pairs->aabbTest(min, max, waker);
}

void PhysicsWorld::Step() {
  Follow();
  bool isAwake = false;
  for (const auto& solid : Solids) {
    if (!solid->Body) continue;
    btRigidBody& object = *solid->Object;
    RigidBody& body = *solid->Body;
    if (body._force != Vec3(0) || body._torque != Vec3(0)) {
      // The exchange empties the sum, so a force acts for one step only.
      object.applyCentralForce(To<btVector3>(std::exchange(body._force, Vec3(0))));
      object.applyTorque(To<btVector3>(std::exchange(body._torque, Vec3(0))));
      object.activate(true);
    }
    isAwake |= object.isActive();
    solid->Last = {body.Object().Position(), body.Object().Rotation()};
  }
  // With every body asleep, neither the step nor the trigger check runs.
  if (!isAwake) return;
  // With 0 substeps, Bullet runs exactly one step of the given length instead of dividing the time
  // itself.
  Bullet->stepSimulation(Physics::StepTime, 0);
  for (const auto& solid : Solids)
    if (solid->Body && !solid->Body->IsKinematic() && solid->Object->isActive()) solid->Lead();
  LookAfterTriggers();
}

// Finds all entries before it reports the first one, because whoever is told may destroy or move anything.
void PhysicsWorld::LookAfterTriggers() {
  struct Entry {
    Ref<Component> Who;
    Ref<Collider> Trigger;
  };
  std::vector<Entry> entries;
  for (const auto& trigger : Solids) {
    if (!trigger->IsTrigger()) continue;
    for (const auto& solid : Solids) {
      if (!solid->Body || !solid->Object->isActive()) continue;
      const auto known = std::find(solid->InTriggers.begin(), solid->InTriggers.end(), trigger.get());
      const btBroadphaseProxy &a = *trigger->Object->getBroadphaseHandle(), &b = *solid->Object->getBroadphaseHandle();
      const bool isNear = TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax);
      // Entering needs the shapes to touch, but leaving needs the boxes to part. A body that
      // trembles at the edge is thus reported once.
      if (known != solid->InTriggers.end()) {
        if (!isNear) solid->InTriggers.erase(known);
      } else if (isNear && MayTouch(*trigger, *solid) && Touch(*trigger->Object, *solid->Object)) {
        solid->InTriggers.push_back(trigger.get());
        for (const auto& component : solid->Body->Object().Components())
          entries.push_back({component.get(), &trigger->Of});
      }
    }
  }
  // Each hook may have destroyed what a later entry refers to, so both ends are checked just
  // before the call.
  for (const Entry& entry : entries)
    if (entry.Who && entry.Trigger)
      entry.Who->Class().CallHook("TriggerEntered", [&] { entry.Who->TriggerEntered(*entry.Trigger); });
}
}  // namespace engine
