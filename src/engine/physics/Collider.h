#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
struct Mesh;
class RigidBody;
struct Solid;

// A shape that can be touched. A collider on the object of a RigidBody, or on an object below it, is the body's shape.
class Collider : public Component {
 public:
  // The body that this shape belongs to; null when the shape never moves by itself.
  RigidBody* Body() const;
  // Lets these two colliders pass through each other until this is called with false. It also holds when their shapes
  // change meanwhile.
  void Ignore(Collider& other, bool ignore = true);
  bool Ignores(const Collider& other) const;

  void Enabled() override { Reshape(); }
  void Disabled() override;

 protected:
  friend struct PhysicsWorld;
  friend class RigidBody;
  friend struct Solid;
  // The corners of the convex shape, in the units of the object. A collider without corners takes no part in the
  // simulation.
  virtual std::vector<Vec3> Corners() const = 0;
  // Must be called when the shape has changed.
  void Reshape();

 private:
  Solid* _solid = nullptr;
  std::vector<Ref<Collider>> _ignored;
};

// What a box is there for.
enum class BoxRole {
  Touch,    // fingers only: found by rays, also when it is flat, and nothing ever bumps into it
  Wall,     // things lie on it and bounce off it
  Trigger,  // things pass through, and are told so: Component::TriggerEntered
};
template <>
struct EnumNames<BoxRole> {
  static constexpr std::string_view Names[] = {"Touch", "Wall", "Trigger"};
};

// A box in its object's units, which turns and grows with the object. As long as no size is set, it is flat and always
// as large as the object's RectFrame; if there is no RectFrame either, it is a cube of one unit.
class BoxCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  void SetCenter(Vec3 center);
  Vec3 Size() const;
  void SetSize(Vec3 size);
  BoxRole Role() const { return _role; }
  void SetRole(BoxRole role);

  // Where a ray enters the box, in units of `direction`; negative when it misses. Exact for flat boxes, too.
  float Enter(Vec3 from, Vec3 direction) const;

  void Enabled() override;
  bool IsListed = false;  // for AwakeList

 private:
  std::vector<Vec3> Corners() const override;

  Vec3 _center{0}, _size{-1};  // negative until somebody sets it
  BoxRole _role = BoxRole::Touch;
  FIELDS(Component, _center, _size, _role)
};

// The convex hull of a mesh, which grows with its object. Without a mesh it is not in the world.
class MeshCollider : public Collider {
 public:
  const std::shared_ptr<engine::Mesh>& Mesh() const { return _mesh; }
  void SetMesh(std::shared_ptr<engine::Mesh> mesh);

 private:
  std::vector<Vec3> Corners() const override;

  std::shared_ptr<engine::Mesh> _mesh;
  FIELDS(Component, _mesh)
};
}  // namespace engine
