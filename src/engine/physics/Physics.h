#pragma once
#include <memory>
#include <span>
#include <unordered_map>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Single.h"
#include "engine/scene/Layers.h"

namespace engine {
class Collider;
struct PhysicsWorld;
class RigidBody;
class SceneObject;

struct CastHit {
  float Distance;
  Vec3 Point;
  engine::Collider* Collider;
  // The body that the collider belongs to; null if it never moves by itself.
  RigidBody* Body;
};

// The 3D world in which things fall, lie and are touched. Casts and overlaps always see every transform as it is now,
// whether the simulation runs or not, and nothing that is switched off.
class Physics : public Single<Physics> {
 public:
  static constexpr float StepTime = 0.02f;

  Physics();
  ~Physics();

  // While this is off, every body stays where it is. Later it goes on at the speed that it had.
  bool IsSimulating() const { return _simulates; }
  void SetSimulating(bool simulates) { _simulates = simulates; }
  // Raised before each step, also while the simulation is off.
  Event<> Tick;
  void SetGravity(Vec3 gravity);

  // All that a ray or a moving ball meets on these layers, nearest first. They return how many they wrote to `hits`.
  size_t RayCast(Vec3 from, Vec3 direction, float length, LayerMask layers, std::span<CastHit> hits);
  size_t SphereCast(Vec3 from, float radius, Vec3 direction, float length, LayerMask layers, std::span<CastHit> hits);
  // What touches a ball or a turned box, older objects first.
  size_t OverlapSphere(Vec3 centre, float radius, LayerMask layers, std::span<Collider*> found);
  size_t OverlapBox(Vec3 centre, Vec3 halfSize, const Quat& turn, LayerMask layers, std::span<Collider*> found);
  bool CheckBox(Vec3 centre, Vec3 halfSize, const Quat& turn, LayerMask layers);

  // Things on these two layers pass through each other.
  void IgnoreLayers(int a, int b, bool ignore = true);

  // For each body that moves, the shift from where its object stands to where it is drawn. There are fewer steps than
  // frames, so bodies are drawn between their last two places.
  void FindShifts(std::unordered_map<const SceneObject*, Mat4>& shifts) const;

  // Runs the steps that are due, at most as many as Rules2D allows for a frame. The rest of the time is dropped.
  void Frame(float seconds);

 private:
  friend class Collider;
  friend class BoxCollider;
  friend class RigidBody;
  friend struct Solid;

  std::unique_ptr<PhysicsWorld> _world;
  bool _simulates = true;
  float _owed = 0;  // time that has passed since the last step
};
}  // namespace engine
