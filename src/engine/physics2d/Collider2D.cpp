/*
 * Describes the colliders of the flat world as circles and outlines in their object's units, and
 * passes changes on to the world. Setters store a value and call Reshape, which refits the present
 * shape or asks the world to add one. While a collider is not awake, changes stay in its fields
 * until Enabled calls Reshape.
 */
#include "engine/physics2d/Collider2D.h"

#include "engine/physics2d/World2D.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(CircleCollider2D);
COMPONENT(BoxCollider2D);
COMPONENT(CapsuleCollider2D);
COMPONENT(PolygonCollider2D);

// The corners run counterclockwise: size (2, 4) around the origin gives (-1, -2), (1, -2), (1, 2),
// (-1, 2).
static std::vector<Vec2> Box(Vec2 centre, Vec2 size) {
  const Vec2 half = size / 2.f, other{half.x, -half.y};
  return {centre - half, centre + other, centre + half, centre - other};
}

RigidBody2D* Collider2D::Body() const {
  return Object().GetInParents<RigidBody2D>();
}
void Collider2D::Reshape() {
  if (!IsAwake()) return;
  if (_shape)
    _shape->Fit();
  else
    Physics2D::Instance()._world->Add(*this);
}
void Collider2D::SetTrigger(bool isTrigger) {
  _isTrigger = isTrigger;
  Reshape();
}
void Collider2D::SetSurface(const Surface2D& surface) {
  _friction = surface.Friction;
  _bounciness = surface.Bounciness;
  _frictionCombine = surface.FrictionCombine;
  _bounceCombine = surface.BounceCombine;
  // The forms stay the same, so no Reshape is needed.
  if (_shape) _shape->TakeSurface();
}
Vec2 Collider2D::ClosestPoint(Vec2 point) const {
  return _shape ? _shape->ClosestPoint(point) : Vec2(Object().Position());
}
bool Collider2D::Contains(Vec2 point) const {
  return _shape && _shape->Contains(point);
}
void Collider2D::Disabled() {
  if (_shape) Physics2D::Instance()._world->Remove(*this);
}

void CircleCollider2D::SetRadius(float radius) {
  if (radius == _radius) return;
  _radius = radius;
  Reshape();
}

Forms2D BoxCollider2D::Forms() const {
  return {{}, {Box(_center, _size)}};
}
void BoxCollider2D::SetSize(Vec2 size) {
  if (size == _size) return;
  _size = size;
  Reshape();
}

Forms2D CapsuleCollider2D::Forms() const {
  const bool isUpright = _size.y > _size.x;
  const float width = isUpright ? _size.x : _size.y, way = std::abs(_size.y - _size.x);
  // Sides that are almost equal would leave a box with hardly any area, so one circle does.
  if (way < 0.01f) return {{{_center, width / 2}}, {}};
  // Size (1, 2) gives circles of radius 0.5 at 0.5 above and below the centre, with a 1 by 1 box
  // between them.
  const Vec2 toEnd = (isUpright ? Vec2(0, way) : Vec2(way, 0)) / 2.f;
  return {{{_center - toEnd, width / 2}, {_center + toEnd, width / 2}},
          {Box(_center, isUpright ? Vec2(width, way) : Vec2(way, width))}};
}
void CapsuleCollider2D::SetSize(Vec2 size) {
  if (size == _size) return;
  _size = size;
  Reshape();
}

void PolygonCollider2D::SetOutline(std::vector<Vec2> outline) {
  _outline = std::move(outline);
  Reshape();
}
}  // namespace engine
