#include "engine/physics/Collider.h"

#include <algorithm>

#include "engine/drawing/Mesh.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"

namespace engine {
COMPONENT(BoxCollider);
COMPONENT(MeshCollider);

RigidBody* Collider::Body() const {
  return Object().GetInParents<RigidBody>();
}

void Collider::Reshape() {
  if (!IsAwake()) return;
  Disabled();
  Physics::Instance()._world->Add(*this);
}
void Collider::Disabled() {
  if (_solid) Physics::Instance()._world->Remove(*this);
}

bool Collider::Ignores(const Collider& other) const {
  return std::any_of(_ignored.begin(), _ignored.end(), [&](const Ref<Collider>& each) { return each == &other; });
}
void Collider::Ignore(Collider& other, bool ignore) {
  if (ignore == Ignores(other)) return;
  const auto note = [ignore](Collider& collider, Collider& whom) {
    std::erase_if(collider._ignored, [&](const Ref<Collider>& each) { return !each || each == &whom; });
    if (ignore) collider._ignored.push_back(&whom);
    if (collider._solid) Physics::Instance()._world->Forget(*collider._solid);
  };
  note(*this, other);
  note(other, *this);
}

void BoxCollider::SetCenter(Vec3 center) {
  if (center == _center) return;
  _center = center;
  if (_role != BoxRole::Touch) Reshape();
}
Vec3 BoxCollider::Size() const {
  if (_size.x >= 0) return _size;
  const auto* frame = Object().Get<RectFrame>();
  return frame ? Vec3(frame->Size(), 0) : Vec3(1);
}
void BoxCollider::SetSize(Vec3 size) {
  if (size == _size) return;
  _size = size;
  if (_role != BoxRole::Touch) Reshape();
}
void BoxCollider::SetRole(BoxRole role) {
  if (role == _role) return;
  _role = role;
  Reshape();
}

void BoxCollider::Enabled() {
  Physics::Instance()._world->Boxes.Add(*this);
  Collider::Enabled();
}

std::vector<Vec3> BoxCollider::Corners() const {
  std::vector<Vec3> corners;
  if (_role == BoxRole::Touch) return corners;
  const Vec3 size = Size();
  for (int i = 0; i < 8; ++i)
    corners.push_back(_center + size * Vec3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f));
  return corners;
}

// Cuts the ray by the three pairs of sides. A flat box has one pair in the same plane.
float BoxCollider::Enter(Vec3 from, Vec3 direction) const {
  const Vec3 toFrom = from - Object().ToWorld(_center), half = glm::abs(Size() * Object().WorldScale()) / 2.f;
  const Quat turn = glm::conjugate(Object().Rotation());
  const Vec3 start = turn * toFrom, way = turn * direction;
  float enter = 0, leave = 1e30f;
  for (int i = 0; i < 3; ++i) {
    if (std::abs(way[i]) < 1e-6f) {
      if (std::abs(start[i]) > half[i] + 1e-5f) return -1;
      continue;
    }
    const float a = (-half[i] - start[i]) / way[i], b = (half[i] - start[i]) / way[i];
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  }
  return enter <= leave ? enter : -1;
}

void MeshCollider::SetMesh(std::shared_ptr<engine::Mesh> mesh) {
  if (mesh == _mesh) return;
  _mesh = std::move(mesh);
  Reshape();
}
std::vector<Vec3> MeshCollider::Corners() const {
  return _mesh ? _mesh->Hull : std::vector<Vec3>();
}
}  // namespace engine
