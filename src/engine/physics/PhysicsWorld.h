#pragma once
#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/LayerPairs.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/AwakeList.h"

class btBroadphaseInterface;
class btCollisionAlgorithmCreateFunc;
class btCollisionDispatcher;
class btCollisionObject;
class btCollisionShape;
class btConstraintSolver;
class btDefaultCollisionConfiguration;
class btDiscreteDynamicsWorld;
class btRigidBody;

namespace engine {
// Between the library's vectors and ours.
template <class V>
Vec3 From(const V& v) {
  return {v.x(), v.y(), v.z()};
}
template <class V>
V To(Vec3 v) {
  return V(v.x, v.y, v.z);
}

// What the library knows of one collider: a hull around its centre of mass. The hull follows the scene object. Only
// when the simulation has moved a body, its object follows the hull.
struct Solid {
  Solid(PhysicsWorld& world, Collider& of, RigidBody* body, std::vector<Vec3> corners);
  ~Solid();

  // Takes over changes of the scene object: its place, size and layer.
  void Follow();
  // Moves the scene object to where the body has come to.
  void Lead();
  // Whether nobody has moved the object since the last call of Follow or Lead.
  bool HasLed() const;
  // Called after a change of the mass, or of whether the body moves by itself.
  void Settle();
  // Called after a change of the damping.
  void Damp();
  bool IsTrigger() const;

  PhysicsWorld& World;
  Collider& Of;
  RigidBody* const Body;
  std::unique_ptr<btCollisionShape> Shape;
  std::unique_ptr<btRigidBody> Object;
  int Layer = 0;

  struct Pose {
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};
  };
  Pose Last;                             // before the last step, for drawing
  std::vector<const Solid*> InTriggers;  // that it has entered and not left yet

 private:
  SceneObject& Mover() const;
  void Fit(Vec3 scale, const Quat& turn);

  const std::vector<Vec3> _corners;  // in the collider's own units
  const Vec3 _centre;
  unsigned _seen = 0;      // version of the object's transform that was last read or written
  Vec3 _scale{0};          // of the collider, when the shape was made
  Quat _turn{1, 0, 0, 0};  // of the collider relative to its body, when the shape was made
  Vec3 _offset{0};         // from the mover's place to the centre of mass, in the mover's directions
};

struct PhysicsWorld {
  PhysicsWorld();
  ~PhysicsWorld();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Follow();
  void Step();

  bool MayTouch(const Solid& a, const Solid& b) const;
  // Forgets all contacts of this solid, after a change in what it may touch.
  void Forget(Solid& solid);
  void WakeNeighbours(const Solid& solid);

  AwakeList<BoxCollider> Boxes;  // those of every role
  std::vector<std::unique_ptr<Solid>> Solids;
  LayerPairs Layers;
  std::vector<CastHit> Hits;  // used again by each cast
  std::vector<Collider*> Overlapping;

  std::unique_ptr<btDefaultCollisionConfiguration> Configuration;
  std::unique_ptr<btCollisionDispatcher> Dispatcher;
  std::unique_ptr<btCollisionAlgorithmCreateFunc> Contacts;
  std::unique_ptr<btBroadphaseInterface> Pairs;
  std::unique_ptr<btConstraintSolver> Solver;
  std::unique_ptr<btDiscreteDynamicsWorld> Bullet;

 private:
  void LookAfterTriggers();
};

// Whether two shapes of the library touch, at the places of these objects.
bool Touch(const btCollisionObject& a, const btCollisionObject& b);
}  // namespace engine
