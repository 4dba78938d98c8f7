#pragma once
#include <memory>
#include <span>
#include <unordered_map>

#include "engine/core/Math.h"
#include "engine/core/Single.h"
#include "engine/scene/Layers.h"

namespace engine {
class Collider2D;
class RigidBody2D;
class SceneObject;
struct World2D;

struct CastHit2D {
  float Distance;
  Vec2 Point;
  Collider2D* Collider;
  // The body that the collider belongs to; null if it never moves by itself.
  RigidBody2D* Body;
};

// How exactly the flat world is computed, and what pulls at everything in it.
struct Rules2D {
  Vec2 Gravity{0, -9.81f};
  int VelocityIterations = 8, PositionIterations = 3;
  // Keeps fast things from passing through thin ones that stand still. This takes half of the time of a slow heap.
  bool IsContinuous = true;
  // The most steps of both worlds in one frame; the rest of its time is dropped. Five are enough for the longest frame.
  int MostSteps = 2;
};

// The flat world, in which things roll and bounce on x and y, whatever their z. It shares nothing with the 3D world but
// the rhythm: Physics::Tick comes before the steps of both. Casts and overlaps always see every transform as it is now,
// whether the simulation runs or not. They find what is solid, and neither triggers nor what is switched off.
class Physics2D : public Single<Physics2D> {
 public:
  Physics2D();
  ~Physics2D();

  // While this is off, every body stays where it is. Later it goes on at the speed that it had.
  bool IsSimulating() const { return _simulates; }
  void SetSimulating(bool simulates) { _simulates = simulates; }
  // A scene that changes the rules must restore the earlier ones when it ends.
  const Rules2D& Rules() const { return _rules; }
  void SetRules(const Rules2D& rules);

  // All that a ray or a moving circle meets on these layers, nearest first. They return how many they wrote to `hits`.
  size_t RayCast(Vec2 from, Vec2 direction, float length, LayerMask layers, std::span<CastHit2D> hits);
  size_t CircleCast(Vec2 from, float radius, Vec2 direction, float length, LayerMask layers, std::span<CastHit2D> hits);
  // What touches a circle, older objects first.
  size_t OverlapCircle(Vec2 centre, float radius, LayerMask layers, std::span<Collider2D*> found);

  // Things on these two layers pass through each other.
  void IgnoreLayers(int a, int b, bool ignore = true);

  // Both are called by Physics. FindShifts adds to the shifts of the 3D world; `share` of a step has passed.
  void Step();
  void FindShifts(float share, std::unordered_map<const SceneObject*, Mat4>& shifts) const;

 private:
  friend class Collider2D;
  friend class RigidBody2D;

  Rules2D _rules;
  std::unique_ptr<World2D> _world;
  bool _simulates = true;
};
}  // namespace engine
