#include "engine/physics/Hull.h"

#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btConvexConvexAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionShapes/btConvexInternalShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <LinearMath/btConvexHullComputer.h>

#include <algorithm>

namespace engine {
namespace {
using Four = float __attribute__((vector_size(16)));
using FourInts = int __attribute__((vector_size(16)));

class Hull final : public btConvexInternalShape {
 public:
  explicit Hull(const std::vector<Vec3>& corners) {
    m_shapeType = CUSTOM_CONVEX_SHAPE_TYPE;
    Bounds box;
    for (const Vec3 corner : corners) box.Add(corner);
    const Vec3 half = glm::max(box.Size() / 2.f, Vec3(0.005f)), centre = box.Centre();
    // The library keeps this distance around the corners, which makes contacts steady. So the corners move in by it.
    const float margin = std::min(0.04f, std::min({half.x, half.y, half.z}) / 4);
    setMargin(margin);
    const Vec3 shrink = (half - margin) / half;
    _corners.resize((corners.size() + 3) / 4);
    for (size_t i = 0; i < _corners.size() * 4; ++i) {  // the last group is filled with the last corner
      const Vec3 corner = centre + (corners[std::min(i, corners.size() - 1)] - centre) * shrink;
      FourCorners& group = _corners[i / 4];
      group.X[i % 4] = corner.x, group.Y[i % 4] = corner.y, group.Z[i % 4] = corner.z;
    }
    _half = half;
    _reach = btConvexInternalShape::getContactBreakingThreshold(0.02f);
  }

  btVector3 Farthest(const btVector3& direction) const {
    const Four x = Spread(direction.x()), y = Spread(direction.y()), z = Spread(direction.z());
    Four best = Spread(-1e30f);
    FourInts at{};
    for (int i = 0; i < int(_corners.size()); ++i) {
      const Four reach = _corners[i].X * x + _corners[i].Y * y + _corners[i].Z * z;
      const FourInts farther = reach > best;
      best = farther ? reach : best;
      at = farther ? FourInts{i, i, i, i} : at;
    }
    int lane = 0;
    for (int i = 1; i < 4; ++i)
      if (best[i] > best[lane]) lane = i;
    const FourCorners& group = _corners[at[lane]];
    return {group.X[lane], group.Y[lane], group.Z[lane]};
  }
  template <class F>
  void ForEachCorner(F call) const {
    for (const FourCorners& group : _corners)
      for (int i = 0; i < 4; ++i) call(btVector3(group.X[i], group.Y[i], group.Z[i]));
  }
  // How far apart two hulls may be and still have a contact.
  float Reach() const { return _reach; }

  // The box is as tight as can be. This alone saves two of three pairs that would have to be checked.
  void getAabb(const btTransform& at, btVector3& min, btVector3& max) const override {
    for (int axis = 0; axis < 3; ++axis) {
      const btVector3& row = at.getBasis()[axis];
      min[axis] = row.dot(Farthest(-row)) + at.getOrigin()[axis] - getMargin();
      max[axis] = row.dot(Farthest(row)) + at.getOrigin()[axis] + getMargin();
    }
  }
  btVector3 localGetSupportingVertexWithoutMargin(const btVector3& direction) const override {
    return Farthest(direction);
  }
  void batchedUnitVectorGetSupportingVertexWithoutMargin(const btVector3* directions, btVector3* corners,
                                                         int count) const override {
    for (int i = 0; i < count; ++i) corners[i] = Farthest(directions[i]);
  }
  // Uses the inertia of a box of the same size.
  void calculateLocalInertia(btScalar mass, btVector3& inertia) const override {
    const Vec3 squares = _half * _half * (mass / 3);
    inertia = {squares.y + squares.z, squares.x + squares.z, squares.x + squares.y};
  }
  const char* getName() const override { return "Hull"; }

 private:
  static Four Spread(float value) { return Four{value, value, value, value}; }
  struct FourCorners {
    Four X, Y, Z;
  };
  std::vector<FourCorners> _corners;
  Vec3 _half;
  float _reach;
};

// Finds the contacts of two hulls. It remembers a plane between them, and asks the library only if there is none.
class HullContact final : public btConvexConvexAlgorithm {
 public:
  using btConvexConvexAlgorithm::btConvexConvexAlgorithm;

  void processCollision(const btCollisionObjectWrapper* a, const btCollisionObjectWrapper* b,
                        const btDispatcherInfo& info, btManifoldResult* result) override {
    const bool touched = _contacts && _contacts->getNumContacts();
    if (!touched && FindPlane(*a, *b)) return;
    if (!touched || !StillHolds(*a, *b, *result)) {
      btConvexConvexAlgorithm::processCollision(a, b, info, result);
      _contacts = result->getPersistentManifold();
      _place = a->getWorldTransform().inverseTimes(b->getWorldTransform());
      if (_contacts->getNumContacts()) {
        if (b->getCollisionObject()->isStaticObject()) AddCorners(*a, true, *result);
        if (a->getCollisionObject()->isStaticObject()) AddCorners(*b, false, *result);
      }
    }
    for (int i = 0; i < _contacts->getNumContacts(); ++i) {
      btManifoldPoint& point = _contacts->getContactPoint(i);
      point.setDistance(std::max(point.getDistance(), -DeepestPush));
    }
  }

  struct Maker : CreateFunc {
    using CreateFunc::CreateFunc;
    btGjkEpaPenetrationDepthSolver Depth;
    Maker() : CreateFunc(&Depth) {}
    btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                   const btCollisionObjectWrapper* a,
                                                   const btCollisionObjectWrapper* b) override {
      return new (info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(HullContact)))
          HullContact(info.m_manifold, info, a, b, &Depth, 0, 0);
    }
  };

 private:
  // Things count as at most this deep inside each other when they are pushed apart, or they would jump out of the heap.
  static constexpr float DeepestPush = 0.1f;
  // What has shifted or turned by less counts as standing still.
  static constexpr float Still = 0.001f;

  // Most of a heap hardly moves. While two hulls stand to each other as they did when the library last looked, it would
  // find the same contacts again. So these are kept, and only follow their hulls.
  bool StillHolds(const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b, btManifoldResult& result) {
    const btTransform place = a.getWorldTransform().inverseTimes(b.getWorldTransform());
    const auto moved = [](const btVector3& from, const btVector3& to) { return from.distance2(to) > Still * Still; };
    if (moved(_place.getOrigin(), place.getOrigin())) return false;
    for (int axis = 0; axis < 3; ++axis)
      if (moved(_place.getBasis()[axis], place.getBasis()[axis])) return false;
    const int count = _contacts->getNumContacts();
    result.setPersistentManifold(_contacts);
    result.refreshContactPoints();
    return _contacts->getNumContacts() == count;
  }

  // Looks for a plane between the hulls. Each try turns the direction by the corners that are nearest along it.
  bool FindPlane(const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b) {
    const btTransform &atA = a.getWorldTransform(), &atB = b.getWorldTransform();
    const auto& hullA = static_cast<const Hull&>(*a.getCollisionShape());
    const auto& hullB = static_cast<const Hull&>(*b.getCollisionShape());
    const float gap = hullA.getMargin() + hullB.getMargin() + std::min(hullA.Reach(), hullB.Reach());
    btVector3 direction = _across.isZero() ? (atA.getOrigin() - atB.getOrigin()).normalized() : _across;
    for (int tries = 0; tries < 4; ++tries) {
      const btVector3 between =
          atA * hullA.Farthest(-direction * atA.getBasis()) - atB * hullB.Farthest(direction * atB.getBasis());
      if (between.dot(direction) > gap) {
        _across = direction;
        return true;
      }
      const btVector3 mirror = between.normalized();
      const float share = mirror.dot(direction);
      direction = share > 0 ? mirror : (direction - 2 * share * mirror).normalized();
    }
    return false;
  }

  // The library finds one contact at a time, and a thing that falls flat on the ground would tip over it. Bodies that
  // never move are flat and large, so every corner near their surface becomes a contact.
  void AddCorners(const btCollisionObjectWrapper& moving, bool isFirst, btManifoldResult& result) const {
    const btManifoldPoint known = _contacts->getContactPoint(0);
    const btVector3 normal = known.m_normalWorldOnB, away = isFirst ? normal : -normal;  // from the ground
    const btVector3 ground = isFirst ? known.getPositionWorldOnB() : known.getPositionWorldOnA();
    const auto& hull = static_cast<const Hull&>(*moving.getCollisionShape());
    hull.ForEachCorner([&](const btVector3& corner) {
      const btVector3 lowest = moving.getWorldTransform() * corner - away * hull.getMargin();
      const float height = (lowest - ground).dot(away);
      if (height < hull.Reach()) result.addContactPoint(normal, isFirst ? lowest - away * height : lowest, height);
    });
  }

  btVector3 _across{0, 0, 0};  // from b to a, across the gap that was found last
  btPersistentManifold* _contacts = nullptr;
  btTransform _place;  // of b as seen from a, when the library looked for contacts
};
}  // namespace

std::unique_ptr<btCollisionShape> MakeHull(const std::vector<Vec3>& corners) {
  return std::make_unique<Hull>(corners);
}

std::unique_ptr<btCollisionAlgorithmCreateFunc> MakeHullContacts(btCollisionDispatcher& dispatcher) {
  auto maker = std::make_unique<HullContact::Maker>();
  dispatcher.registerCollisionCreateFunc(CUSTOM_CONVEX_SHAPE_TYPE, CUSTOM_CONVEX_SHAPE_TYPE, maker.get());
  return maker;
}
int HullContactSize() {
  return sizeof(HullContact);
}

Vec3 CentreOfMass(const std::vector<Vec3>& corners) {
  btConvexHullComputer hull;
  hull.compute(&corners[0].x, sizeof(Vec3), int(corners.size()), 0, 0);
  // Sums up the pyramids from one corner to each triangle of the surface.
  const auto at = [&](int corner) {
    return Vec3(hull.vertices[corner].x(), hull.vertices[corner].y(), hull.vertices[corner].z());
  };
  const Vec3 top = at(0);
  float volume = 0;
  Vec3 sum(0);
  for (int face = 0; face < hull.faces.size(); ++face) {
    const auto* first = &hull.edges[hull.faces[face]];
    const Vec3 a = at(first->getSourceVertex());
    for (auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != first->getSourceVertex();
         edge = edge->getNextEdgeOfFace()) {
      const Vec3 b = at(edge->getSourceVertex()), c = at(edge->getTargetVertex());
      const float part = glm::dot(a - top, glm::cross(b - top, c - top));
      volume += part;
      sum += part * (a + b + c + top) / 4.f;
    }
  }
  if (std::abs(volume) > 1e-9f) return sum / volume;
  Bounds box;  // something flat
  for (const Vec3 corner : corners) box.Add(corner);
  return box.Centre();
}
}  // namespace engine
