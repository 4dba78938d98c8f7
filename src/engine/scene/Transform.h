#pragma once
#include "engine/core/Math.h"

namespace engine {
// The place, rotation and scale of a scene object. Those in the world are computed when they are asked for after a
// change.
class Transform {
 public:
  Vec3 LocalPosition() const { return _position; }
  Quat LocalRotation() const { return _rotation; }
  Vec3 LocalScale() const { return _scale; }
  Vec3 LocalEuler() const { return ToEuler(_rotation); }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(const Quat& rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }

  Vec3 Position() const;
  Quat Rotation() const;
  Vec3 Euler() const { return ToEuler(Rotation()); }
  // Not exact when a parent is turned and also stretched more in one direction than in others.
  Vec3 WorldScale() const;
  void SetPosition(Vec3 position);
  void SetRotation(const Quat& rotation);
  void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
  void SetPose(Vec3 position, const Quat& rotation);

  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
  Vec3 ToWorld(Vec3 localPoint) const;
  Vec3 ToLocal(Vec3 worldPoint) const;
  Vec3 DirectionToLocal(Vec3 world) const { return glm::conjugate(Rotation()) * world; }
  const Mat4& WorldMatrix() const;

  // A number that grows whenever the placement in the world changes, also by a change of a parent. Whoever keeps the
  // last number can tell whether the object has moved.
  unsigned Version() const;

 protected:
  Transform() = default;
  virtual ~Transform() = default;
  virtual Transform* ParentTransform() const = 0;
  // The child at this index whose placement depends on this one. Null after the last.
  virtual Transform* ChildTransform(size_t index) const = 0;
  void Changed();

 private:
  struct World {
    Mat4 Matrix{1};
    Quat Rotation{1, 0, 0, 0};
    Vec3 Scale{1};
  };
  const World& InWorld() const;

  Vec3 _position{0}, _scale{1};
  Quat _rotation{1, 0, 0, 0};
  mutable World _world;
  mutable unsigned _version = 1;
  mutable bool _changed = true;
};
}  // namespace engine
