#include "engine/physics/Physics.h"

#include <BulletCollision/CollisionDispatch/btCollisionWorld.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>
#include <btBulletDynamicsCommon.h>

#include <algorithm>

#include "engine/physics/PhysicsWorld.h"
#include "engine/physics2d/Physics2D.h"

namespace engine {
namespace {
bool IsOn(LayerMask layers, const Collider& collider) {
  return layers >> collider.Object().Layer() & 1;
}
Solid* SolidOf(const btBroadphaseProxy& proxy) {
  return static_cast<Solid*>(static_cast<btCollisionObject*>(proxy.m_clientObject)->getUserPointer());
}

// Copies as many hits as fit, nearest first. If two are equally near, the older object comes first.
size_t Sorted(std::vector<CastHit>& all, std::span<CastHit> hits) {
  std::sort(all.begin(), all.end(), [](const CastHit& a, const CastHit& b) {
    return a.Distance != b.Distance ? a.Distance < b.Distance : a.Collider->Object().Id() < b.Collider->Object().Id();
  });
  const size_t count = std::min(all.size(), hits.size());
  std::copy_n(all.begin(), count, hits.begin());
  return count;
}
}  // namespace

Physics::Physics() : _world(std::make_unique<PhysicsWorld>()) {}
Physics::~Physics() = default;

void Physics::SetGravity(Vec3 gravity) {
  _world->Bullet->setGravity(To<btVector3>(gravity));
}

void Physics::IgnoreLayers(int a, int b, bool ignore) {
  _world->Layers.Ignore(a, b, ignore);
  for (const auto& solid : _world->Solids)
    if (solid->Layer == a || solid->Layer == b) _world->Forget(*solid);
}

void Physics::Frame(float seconds) {
  _owed += seconds;
  const int most = Physics2D::Instance().Rules().MostSteps;
  for (int steps = 0; steps < most && _owed > StepTime - 1e-5f; ++steps) {
    _owed -= StepTime;
    Tick();
    if (_simulates) _world->Step();
    Physics2D::Instance().Step();
  }
  if (_owed > StepTime) _owed = 0;
}

void Physics::FindShifts(std::unordered_map<const SceneObject*, Mat4>& shifts) const {
  shifts.clear();
  const float share = Clamp01(_owed / StepTime);
  Physics2D::Instance().FindShifts(share, shifts);
  if (!_simulates) return;
  for (const auto& solid : _world->Solids) {
    if (!solid->Body || !solid->HasLed()) continue;
    const SceneObject& object = solid->Body->Object();
    const auto& [from, turnFrom] = solid->Last;
    const Vec3 to = object.Position();
    const Quat turnTo = object.Rotation();
    if (from == to && turnFrom == turnTo) continue;
    Mat4 shift = glm::mat4_cast(glm::slerp(turnFrom, turnTo, share) * glm::conjugate(turnTo));
    shift[3] = Vec4(from + (to - from) * share - glm::mat3(shift) * to, 1);
    shifts.emplace(&object, shift);
  }
}

// Boxes are checked here, exactly and where their objects are now. For all other shapes the library is asked.
size_t Physics::RayCast(Vec3 from, Vec3 direction, float length, LayerMask layers, std::span<CastHit> hits) {
  direction = Normalized(direction);
  std::vector<CastHit>& all = _world->Hits;
  all.clear();
  for (const Ref<BoxCollider>& box : _world->Boxes.Tidy()) {
    if (!IsOn(layers, *box)) continue;
    const float distance = box->Enter(from, direction);
    if (distance >= 0 && distance <= length)
      all.push_back({distance, from + direction * distance, box.Get(), box->Body()});
  }

  struct Collector : btCollisionWorld::RayResultCallback {
    Collector(std::vector<CastHit>& all, LayerMask layers) : All(all), Layers(layers) {}
    std::vector<CastHit>& All;
    const LayerMask Layers;
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      const Collider& collider = SolidOf(*proxy)->Of;
      return IsOn(Layers, collider) && !dynamic_cast<const BoxCollider*>(&collider);
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool) override {
      Solid& solid = *static_cast<Solid*>(result.m_collisionObject->getUserPointer());
      All.push_back({result.m_hitFraction, Vec3(0), &solid.Of, solid.Body});
      return 1;  // look for more behind it
    }
  } collector(all, layers);
  _world->Follow();
  const size_t boxes = all.size();
  length = std::min(length, 1000.f);  // nothing solid lies farther away, and the library counts in shares of the way
  _world->Bullet->rayTest(To<btVector3>(from), To<btVector3>(from + direction * length), collector);
  for (size_t i = boxes; i < all.size(); ++i) {
    all[i].Distance *= length;
    all[i].Point = from + direction * all[i].Distance;
  }
  return Sorted(all, hits);
}

size_t Physics::SphereCast(Vec3 from, float radius, Vec3 direction, float length, LayerMask layers,
                           std::span<CastHit> hits) {
  struct Collector : btCollisionWorld::ConvexResultCallback {
    Collector(std::vector<CastHit>& all, float length, LayerMask layers) : All(all), Length(length), Layers(layers) {}
    std::vector<CastHit>& All;
    const float Length;
    const LayerMask Layers;
    bool needsCollision(btBroadphaseProxy* proxy) const override { return IsOn(Layers, SolidOf(*proxy)->Of); }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool) override {
      Solid& solid = *static_cast<Solid*>(result.m_hitCollisionObject->getUserPointer());
      All.push_back({result.m_hitFraction * Length, From(result.m_hitPointLocal), &solid.Of, solid.Body});
      return 1;
    }
  } collector(_world->Hits, length, layers);
  collector.All.clear();
  _world->Follow();
  const btSphereShape ball(radius);
  btTransform start, end;
  start.setIdentity();
  start.setOrigin(To<btVector3>(from));
  end.setIdentity();
  end.setOrigin(To<btVector3>(from + Normalized(direction) * length));
  _world->Bullet->convexSweepTest(&ball, start, end, collector);
  return Sorted(collector.All, hits);
}

// Finds the solids on these layers that touch the shape, as many as fit. Older objects come first.
static size_t Overlaps(PhysicsWorld& world, btConvexShape& shape, Vec3 centre, const Quat& turn, LayerMask layers,
                       std::span<Collider*> found) {
  btCollisionObject object;
  object.setCollisionShape(&shape);
  object.setWorldTransform(btTransform({turn.x, turn.y, turn.z, turn.w}, To<btVector3>(centre)));
  struct Collector : btBroadphaseAabbCallback {
    Collector(const btCollisionObject& object, LayerMask layers, std::vector<Collider*>& all)
        : Object(object), Layers(layers), All(all) {}
    const btCollisionObject& Object;
    const LayerMask Layers;
    std::vector<Collider*>& All;
    bool process(const btBroadphaseProxy* proxy) override {
      Solid& solid = *SolidOf(*proxy);
      if (IsOn(Layers, solid.Of) && Touch(Object, *solid.Object)) All.push_back(&solid.Of);
      return true;
    }
  } collector(object, layers, world.Overlapping);
  world.Overlapping.clear();
  world.Follow();
  btVector3 min, max;
  shape.getAabb(object.getWorldTransform(), min, max);
  world.Pairs->aabbTest(min, max, collector);
  std::vector<Collider*>& all = collector.All;
  std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->Object().Id() < b->Object().Id(); });
  const size_t count = std::min(all.size(), found.size());
  std::copy_n(all.begin(), count, found.begin());
  return count;
}

size_t Physics::OverlapSphere(Vec3 centre, float radius, LayerMask layers, std::span<Collider*> found) {
  btSphereShape ball(radius);
  return Overlaps(*_world, ball, centre, Quat(1, 0, 0, 0), layers, found);
}
size_t Physics::OverlapBox(Vec3 centre, Vec3 halfSize, const Quat& turn, LayerMask layers, std::span<Collider*> found) {
  btBoxShape box(To<btVector3>(halfSize));
  return Overlaps(*_world, box, centre, turn, layers, found);
}
bool Physics::CheckBox(Vec3 centre, Vec3 halfSize, const Quat& turn, LayerMask layers) {
  Collider* first[1];
  return OverlapBox(centre, halfSize, turn, layers, first) > 0;
}
}  // namespace engine
