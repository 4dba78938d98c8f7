#pragma once
#include <memory>

#include "engine/scene/Component.h"

namespace engine {
struct Mesh;
class RigidBody;

// A shape that can be touched. Colliders below a RigidBody, or beside it, are its parts.
class Collider : public Component {
 public:
  // The body that it is a part of; null for what never moves by itself.
  RigidBody* Body() const;
  // These two pass through each other until it is taken back, also when their shapes change meanwhile.
  void Ignore(Collider& other, bool ignore = true);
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

// A box in its object's units, which turns and grows with the object. Until somebody sets a size it is flat and covers
// the object's RectFrame, whatever size that takes; a cube of one unit where there is none.
class BoxCollider : public Collider {
 public:
  Vec3 Center() const { return _center; }
  void SetCenter(Vec3 center);
  Vec3 Size() const;
  void SetSize(Vec3 size);

 private:
  Vec3 _center{0}, _size{-1};  // negative until somebody sets it
  BoxRole _role = BoxRole::Touch;
  FIELDS(Component, _center, _size, _role)
};

// The convex hull of a mesh, as large as its object is now. Null takes it out of the world.
class MeshCollider : public Collider {
 public:
  const std::shared_ptr<engine::Mesh>& Mesh() const { return _mesh; }
  void SetMesh(std::shared_ptr<engine::Mesh> mesh);

 private:
  std::shared_ptr<engine::Mesh> _mesh;
  FIELDS(Component, _mesh)
};
}  // namespace engine
