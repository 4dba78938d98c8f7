/*
 * Keeps an object's placement relative to its parent and works out the one in the world only when
 * asked. A setter marks the object and those below it; InWorld later computes a marked object, its
 * parents first, and clears the mark. Setters in world terms convert to the parent's space and end
 * in the local setters.
 */
#include "engine/scene/Transform.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

namespace engine {
// Stops at objects that are marked already: their children are too, until somebody asks for a placement.
void Transform::Changed() {
  if (_changed) return;
  _changed = true;
  for (size_t i = 0; Transform* child = ChildTransform(i); ++i) child->Changed();
}

const Transform::World& Transform::InWorld() const {
  if (!_changed) return _world;
  const Transform* parent = ParentTransform();
  // The matrix scales first, then turns, then moves: with scale 2, no turn and position (5, 0, 0),
  // the point (1, 0, 0) goes to (7, 0, 0).
  Mat4 local = glm::mat4_cast(_rotation);
  for (int i = 0; i < 3; ++i) local[i] *= _scale[i];
  local[3] = Vec4(_position, 1);
  if (parent) {
    const World& outer = parent->InWorld();
    _world = {outer.Matrix * local, outer.Rotation * _rotation, outer.Scale * _scale};
  } else {
    _world = {local, _rotation, _scale};
  }
  _changed = false;
  ++_version;
  return _world;
}

void Transform::SetLocalPosition(Vec3 position) {
  if (position == _position) return;
  _position = position;
  Changed();
}
void Transform::SetLocalRotation(const Quat& rotation) {
  if (rotation == _rotation) return;
  _rotation = rotation;
  Changed();
}
void Transform::SetLocalScale(Vec3 scale) {
  if (scale == _scale) return;
  _scale = scale;
  Changed();
}

Vec3 Transform::Position() const {
  return Vec3(InWorld().Matrix[3]);
}
Quat Transform::Rotation() const {
  return InWorld().Rotation;
}
Vec3 Transform::WorldScale() const {
  return InWorld().Scale;
}
const Mat4& Transform::WorldMatrix() const {
  return InWorld().Matrix;
}
unsigned Transform::Version() const {
  // Computes a pending change first, so that it is counted. Several changes since the last reading
  // count as one.
  InWorld();
  return _version;
}

void Transform::SetPosition(Vec3 position) {
  const Transform* parent = ParentTransform();
  SetLocalPosition(parent ? parent->ToLocal(position) : position);
}
void Transform::SetRotation(const Quat& rotation) {
  const Transform* parent = ParentTransform();
  // The world rotation is the parent's times the local one, so the parent's inverse goes on the
  // left. For unit quaternions that is the conjugate.
  SetLocalRotation(parent ? glm::conjugate(parent->Rotation()) * rotation : rotation);
}
void Transform::SetPose(Vec3 position, const Quat& rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

Vec3 Transform::ToWorld(Vec3 localPoint) const {
  return Vec3(InWorld().Matrix * Vec4(localPoint, 1));
}
Vec3 Transform::ToLocal(Vec3 worldPoint) const {
  const Mat4& matrix = InWorld().Matrix;
  const glm::mat3 turn(matrix);
  // An object that is flat in one direction has no inverse; that direction then counts as zero.
  if (std::abs(glm::determinant(turn)) > 1e-12f) return glm::inverse(turn) * (worldPoint - Vec3(matrix[3]));
  // Very small objects come here too: a scale of 0.00001 in all directions gives a determinant of
  // about 1e-15.
  const Vec3 turned = glm::conjugate(InWorld().Rotation) * (worldPoint - Vec3(matrix[3]));
  Vec3 local(0);
  for (int i = 0; i < 3; ++i)
    if (_world.Scale[i] != 0) local[i] = turned[i] / _world.Scale[i];
  return local;
}
}  // namespace engine
