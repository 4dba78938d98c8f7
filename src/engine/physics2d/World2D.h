#pragma once
#include <box2d/box2d.h>

#include <memory>
#include <vector>

#include "engine/physics/LayerPairs.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/Physics2D.h"
#include "engine/physics2d/RigidBody2D.h"

namespace engine {
// Between the library's vectors and ours.
inline Vec2 From(b2Vec2 v) {
  return {v.x, v.y};
}
inline b2Vec2 To(Vec2 v) {
  return {v.x, v.y};
}
// The angle about z at which an object stands, in radians.
float AngleOf(const SceneObject& object);

// What the library knows of one collider: its forms, on the body it belongs to or, without one, on a still one.
struct Shape2D {
  Shape2D(World2D& world, Collider2D& of, RigidBody2D* body, b2Body& handle);
  ~Shape2D();

  // Takes over changes of the scene object: its place, size and layer.
  void Follow();
  // Makes the forms anew.
  void Fit();
  void TakeSurface();
  Vec2 ClosestPoint(Vec2 point);
  bool Contains(Vec2 point);

  World2D& World;
  Collider2D& Of;
  RigidBody2D* const Body;
  b2Body& Handle;
  int Layer = 0;

 private:
  // Where the collider's origin and axes lie on the body.
  struct Frame {
    Vec2 Origin{0}, X{0}, Y{0};
  };
  Frame FrameNow() const;
  void Clear();

  unsigned _seen = 0;  // version of the object's transform that was last read or written
  Frame _frame;        // for which the forms were made
  std::vector<b2Fixture*> _forms;
  friend struct World2D;
};

struct World2D final : private b2ContactListener, private b2ContactFilter {
  World2D();

  void Add(Collider2D& collider);
  void Remove(Collider2D& collider);
  void Follow();
  void Follow(RigidBody2D& body);
  void Step(const Rules2D& rules);
  // Checks again which shapes of this layer may touch.
  void Refilter(int layer);

  std::vector<std::unique_ptr<Shape2D>> Shapes;
  std::vector<RigidBody2D*> Bodies;  // those that are awake as components
  LayerPairs Layers;
  b2World Library;

 private:
  // Two colliders of which any forms touch or have touched.
  struct Pair {
    Shape2D *A, *B;
    int Contacts = 0;
    bool HasBegun = false;  // since the last step
    bool IsKnown = false;   // both colliders were told of it
  };
  void BeginContact(b2Contact* contact) override;
  void EndContact(b2Contact* contact) override;
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
  Pair& PairOf(b2Contact& contact);
  void TellNews();

  std::vector<Pair> _pairs;
};
}  // namespace engine
