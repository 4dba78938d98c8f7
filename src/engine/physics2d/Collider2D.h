#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class RigidBody2D;
struct Shape2D;

// The simple forms of which a shape is put together.
struct Forms2D {
  struct Circle {
    Vec2 Centre;
    float Radius;
  };
  std::vector<Circle> Circles;
  std::vector<std::vector<Vec2>> Outlines;  // closed; they may be concave, but must not cross themselves
};

// How the friction, or the bounciness, of two shapes that touch becomes one value. If the two shapes name different
// ways, the later one in this list is used.
enum class Combine2D { Average, Mean, Multiply, Minimum, Maximum };
struct Surface2D {
  float Friction = 0.4f, Bounciness = 0;
  Combine2D FrictionCombine = Combine2D::Mean, BounceCombine = Combine2D::Maximum;
};

// A shape in the flat world. Colliders on and below a RigidBody2D belong to that body. All others stand still, unless
// code moves their objects. A collider that is switched off is not in the world.
class Collider2D : public Component {
 public:
  // Two solid shapes have begun to touch. Raised on both after the step, each time with the other one.
  Event<Collider2D&> Touched;
  // The same for a trigger and a solid shape, when they begin and when they cease to overlap. `Left` is not raised if
  // one of them was switched off or destroyed.
  Event<Collider2D&> Entered, Left;

  // The body that this shape belongs to; null when the shape never moves by itself.
  RigidBody2D* Body() const;
  // Things pass through a trigger.
  bool IsTrigger() const { return _isTrigger; }
  void SetTrigger(bool isTrigger);
  // Applies to contacts that begin from now on.
  void SetSurface(const Surface2D& surface);

  // The point of the shape that is nearest to `point`, or `point` itself if it lies inside. If the collider is switched
  // off, this is the place of its object.
  Vec2 ClosestPoint(Vec2 point) const;
  bool Contains(Vec2 point) const;

  void Enabled() override { Reshape(); }
  void Disabled() override;

 protected:
  friend class RigidBody2D;
  friend struct Shape2D;
  friend struct World2D;
  // In the units of the object, with which the shape turns and grows.
  virtual Forms2D Forms() const = 0;
  // Must be called when the forms have changed. Shapes that still touch are not reported again.
  void Reshape();

 private:
  Shape2D* _shape = nullptr;
  bool _isTrigger = false;
  float _friction = 0.4f, _bounciness = 0;
  Combine2D _frictionCombine = Combine2D::Mean, _bounceCombine = Combine2D::Maximum;
  FIELDS(Component, _isTrigger, _friction, _bounciness)
};

class CircleCollider2D : public Collider2D {
 public:
  float Radius() const { return _radius; }
  void SetRadius(float radius);

 private:
  Forms2D Forms() const override { return {{{_center, _radius}}, {}}; }
  Vec2 _center{0};
  float _radius = 0.5f;
  FIELDS(Collider2D, _center, _radius)
};

class BoxCollider2D : public Collider2D {
 public:
  Vec2 Size() const { return _size; }
  void SetSize(Vec2 size);

 private:
  Forms2D Forms() const override;
  Vec2 _center{0}, _size{1};
  FIELDS(Collider2D, _center, _size)
};

// A box with two round ends, which lie on its longer axis.
class CapsuleCollider2D : public Collider2D {
 public:
  Vec2 Size() const { return _size; }
  void SetSize(Vec2 size);

 private:
  Forms2D Forms() const override;
  Vec2 _center{0}, _size{1, 2};
  FIELDS(Collider2D, _center, _size)
};

// An outline, which may be concave.
class PolygonCollider2D : public Collider2D {
 public:
  const std::vector<Vec2>& Outline() const { return _outline; }
  void SetOutline(std::vector<Vec2> outline);

 private:
  Forms2D Forms() const override { return {{}, {_outline}}; }
  std::vector<Vec2> _outline;
  FIELDS(Collider2D, _outline)
};
}  // namespace engine

template <>
struct engine::EnumNames<engine::Combine2D> {
  static constexpr std::string_view Names[] = {"Average", "Mean", "Multiply", "Minimum", "Maximum"};
};
