/*
 * Mirrors colliders and bodies in the library, steps it, writes the results back to the scene
 * objects and reports touches. Versions of the transforms tell who moved last: Follow carries
 * changes made by code into the library, and Step marks its own writes as seen. Bodies must follow
 * before shapes, since a shape's frame is measured on its body. During a step the contact
 * callbacks only keep count in `_pairs`; TellNews informs the colliders afterwards, when the
 * library can be changed again.
 */
#include "engine/physics2d/World2D.h"

#include <box2d/b2_distance.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/physics/Physics.h"
#include "engine/physics2d/Outline.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
namespace {
Shape2D& ShapeOf(const b2Fixture& form) {
  return *reinterpret_cast<Shape2D*>(const_cast<b2Fixture&>(form).GetUserData().pointer);
}
}  // namespace

float AngleOf(const SceneObject& object) {
  const Vec3 right = object.Right();
  return std::atan2(right.y, right.x);
}

Shape2D::Shape2D(World2D& world, Collider2D& of, RigidBody2D* body, b2Body& handle)
    : World(world), Of(of), Body(body), Handle(handle) {}
Shape2D::~Shape2D() {
  Clear();
  // Without a RigidBody2D the handle is a still body that Add made for this shape alone.
  if (!Body) World.Library.DestroyBody(&Handle);
}
void Shape2D::Clear() {
  for (b2Fixture* form : _forms) Handle.DestroyFixture(form);
  _forms.clear();
}

Shape2D::Frame Shape2D::FrameNow() const {
  const SceneObject& object = Of.Object();
  // Measured on the body, so a collider that merely moves along with it keeps its frame. A scale
  // of 2 along x, without a turn, gives an X of (2, 0).
  const auto onBody = [&](Vec3 point) { return From(Handle.GetLocalPoint(To(Vec2(object.ToWorld(point))))); };
  const Vec2 origin = onBody(Vec3(0));
  return {origin, onBody({1, 0, 0}) - origin, onBody({0, 1, 0}) - origin};
}

void Shape2D::Follow() {
  const SceneObject& object = Of.Object();
  if (const int layer = object.Layer(); layer != Layer) {
    Layer = layer;
    for (b2Fixture* form : _forms) form->Refilter();
  }
  if (object.Version() == _seen) return;
  _seen = object.Version();
  if (!Body) {
    Handle.SetTransform(To(Vec2(object.Position())), AngleOf(object));
    // Moving a still body wakes nobody, and what sleeps on it would be left hanging in the air.
    for (b2ContactEdge* edge = Handle.GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
  }
  const Frame now = FrameNow();
  const auto isNear = [](Vec2 a, Vec2 b) { return glm::distance(a, b) < 1e-3f; };
  // `_frame` belongs to the last fit, so rounding does not remake the forms, while slow changes
  // add up until they pass the tolerance.
  if (!isNear(now.Origin, _frame.Origin) || !isNear(now.X, _frame.X) || !isNear(now.Y, _frame.Y)) Fit();
}

void Shape2D::Fit() {
  if (Body) World.Follow(*Body);
  _frame = FrameNow();
  Clear();
  const auto onBody = [&](Vec2 point) { return _frame.Origin + _frame.X * point.x + _frame.Y * point.y; };
  b2FixtureDef rules;
  rules.isSensor = Of._isTrigger;
  // Triggers add no mass. The others weigh by their area, which Settle scales to the mass of the
  // body.
  rules.density = Of._isTrigger ? 0.f : 1.f;
  rules.friction = Of._friction;
  rules.restitution = Of._bounciness;
  rules.userData.pointer = reinterpret_cast<uintptr_t>(this);
  const auto add = [&](const b2Shape& form) {
    rules.shape = &form;
    _forms.push_back(Handle.CreateFixture(&rules));
  };
  const Forms2D forms = Of.Forms();
  for (const auto& [centre, radius] : forms.Circles) {
    b2CircleShape circle;
    circle.m_p = To(onBody(centre));
    // A circle cannot become an ellipse, so the longer axis counts: a radius of 0.5 with axes of 2
    // and 1 gives 1.
    circle.m_radius = radius * std::max(glm::length(_frame.X), glm::length(_frame.Y));
    if (circle.m_radius > 1e-3f) add(circle);
  }
  for (std::vector<Vec2> outline : forms.Outlines) {
    for (Vec2& corner : outline) corner = onBody(corner);
    for (const auto& piece : ConvexPieces(outline, b2_maxPolygonVertices)) {
      b2Vec2 corners[b2_maxPolygonVertices];
      std::transform(piece.begin(), piece.end(), corners, To);
      b2PolygonShape polygon;
      polygon.Set(corners, int(piece.size()));
      add(polygon);
    }
  }
  // Creating and destroying forms made the library compute the mass from their density, which
  // replaced ours.
  if (Body) Body->Settle();
}

void Shape2D::TakeSurface() {
  for (b2Fixture* form : _forms) {
    form->SetFriction(Of._friction);
    form->SetRestitution(Of._bounciness);
  }
}

Vec2 Shape2D::ClosestPoint(Vec2 point) {
  if (Body) World.Follow(*Body);
  Follow();
  const b2Vec2 at = To(point);
  float least = std::numeric_limits<float>::max();
  // Remains the answer if there are no forms.
  Vec2 closest = Of.Object().Position();
  for (const b2Fixture* form : _forms) {
    b2DistanceInput input;
    input.proxyA.Set(form->GetShape(), 0);
    input.proxyB.Set(&at, 1, 0);
    input.transformA = Handle.GetTransform();
    input.transformB.SetIdentity();
    input.useRadii = true;
    b2SimplexCache cache;
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    if (output.distance >= least) continue;
    least = output.distance;
    // A distance of 0 means that the point lies inside or on the edge, so it is its own closest
    // point.
    closest = output.distance > 0 ? From(output.pointA) : point;
  }
  return closest;
}
bool Shape2D::Contains(Vec2 point) {
  if (Body) World.Follow(*Body);
  Follow();
  return std::ranges::any_of(_forms, [&](const b2Fixture* form) { return form->TestPoint(To(point)); });
}

// For 0.4 and 0.9, Average gives 0.65, Mean 0.6, Multiply 0.36, Minimum 0.4 and Maximum 0.9.
static float Combined(float a, float b, Combine2D how) {
  switch (how) {
    case Combine2D::Average:
      return (a + b) / 2;
    case Combine2D::Mean:
      return std::sqrt(a * b);
    case Combine2D::Multiply:
      return a * b;
    case Combine2D::Minimum:
      return std::min(a, b);
    case Combine2D::Maximum:
      break;
  }
  return std::max(a, b);
}

World2D::World2D() : Library({0, -9.81f}) {
  Library.SetContactListener(this);
  Library.SetContactFilter(this);
}

void World2D::Add(Collider2D& collider) {
  RigidBody2D* body = collider.Body();
  b2Body* handle = nullptr;
  if (body) {
    handle = body->_handle;
    if (!handle) return;  // added when its body is enabled
  } else {
    handle = Library.CreateBody(std::make_unique<b2BodyDef>().get());
  }
  Shape2D& shape = *Shapes.emplace_back(std::make_unique<Shape2D>(*this, collider, body, *handle));
  collider._shape = &shape;
  if (body) Follow(*body);
  // The frame of a new shape is all zeros, so this finds a difference and makes the first forms.
  shape.Follow();
}
void World2D::Remove(Collider2D& collider) {
  Shape2D* shape = std::exchange(collider._shape, nullptr);
  const auto place = std::find_if(Shapes.begin(), Shapes.end(), [&](auto& each) { return each.get() == shape; });
  if (place == Shapes.end()) return;
  const auto gone = std::move(*place);
  Shapes.erase(place);
  // Destroying forms ends their contacts, and EndContact looks up the pair by its shapes. So the
  // shape must still live here, and its pairs may go only afterwards.
  gone->Clear();
  std::erase_if(_pairs, [&](const Pair& pair) { return pair.A == shape || pair.B == shape; });
}

void World2D::Follow(RigidBody2D& body) {
  const SceneObject& object = body.Object();
  if (body.HasLed()) return;
  body._seen = object.Version();
  // Takes the new place as the last one too, so that FindShifts does not draw a slide from the old
  // one. The speed is kept.
  body._last = {object.Position(), AngleOf(object)};
  body._handle->SetTransform(To(body._last.Position), body._last.Angle);
  body._handle->SetAwake(true);
}
void World2D::Follow() {
  for (RigidBody2D* body : Bodies) Follow(*body);
  for (const auto& shape : Shapes) shape->Follow();
}

void World2D::Step(const Rules2D& rules) {
  if (Bodies.empty()) return;
  Follow();
  bool isAwake = false;
  for (RigidBody2D* body : Bodies) {
    b2Body& handle = *body->_handle;
    if (const Vec2 force = std::exchange(body->_force, Vec2(0)); force != Vec2(0))
      handle.ApplyForceToCenter(To(force), true);
    // Noted for sleeping bodies as well, so that their last and present poses agree and nothing is
    // shifted.
    body->_last = {From(handle.GetPosition()), handle.GetAngle()};
    if (body->_hasTarget) {
      const auto& [position, angle] = body->_target;
      handle.SetLinearVelocity(To((position - body->_last.Position) / Physics::StepTime));
      // Takes the short way round: from 350 to 10 degrees it turns by 20, not by -340.
      handle.SetAngularVelocity(std::remainder(angle - body->_last.Angle, 2 * Pi) / Physics::StepTime);
    }
    isAwake |= handle.IsAwake();
  }
  if (!isAwake) return;
  Library.Step(Physics::StepTime, rules.VelocityIterations, rules.PositionIterations);
  for (RigidBody2D* body : Bodies) {
    b2Body& handle = *body->_handle;
    if (!handle.IsAwake() || (body->_kinematic && !body->_hasTarget)) continue;
    if (std::exchange(body->_hasTarget, false)) {
      // The speed was meant for one step; a kinematic body would keep it.
      handle.SetLinearVelocity({0, 0});
      handle.SetAngularVelocity(0);
    }
    SceneObject& object = body->Object();
    object.SetPose(Vec3(From(handle.GetPosition()), object.Position().z),
                   glm::angleAxis(handle.GetAngle(), Vec3(0, 0, 1)));
    // Otherwise the next Follow would take this write for a move made by code.
    body->_seen = object.Version();
  }
  // Shapes have already moved with their bodies, so they need not follow their objects.
  for (const auto& shape : Shapes)
    if (shape->Body && shape->Body->HasLed()) shape->_seen = shape->Of.Object().Version();
  TellNews();
}

void World2D::Refilter(int layer) {
  for (const auto& shape : Shapes)
    if (shape->Layer == layer)
      for (b2Fixture* form : shape->_forms) form->Refilter();
}

bool World2D::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  return Layers.MayMeet(ShapeOf(*a).Layer, ShapeOf(*b).Layer) && !(a->IsSensor() && b->IsSensor());
}

World2D::Pair& World2D::PairOf(b2Contact& contact) {
  Shape2D &a = ShapeOf(*contact.GetFixtureA()), &b = ShapeOf(*contact.GetFixtureB());
  // The library may name the same two colliders in either order.
  const auto known = std::find_if(_pairs.begin(), _pairs.end(), [&](const Pair& pair) {
    return (pair.A == &a && pair.B == &b) || (pair.A == &b && pair.B == &a);
  });
  return known != _pairs.end() ? *known : _pairs.emplace_back(Pair{&a, &b});
}
void World2D::BeginContact(b2Contact* contact) {
  Pair& pair = PairOf(*contact);
  const Collider2D &a = pair.A->Of, &b = pair.B->Of;
  // If the two colliders ask for different ways, the one with the greater enum value wins.
  contact->SetFriction(Combined(a._friction, b._friction, std::max(a._frictionCombine, b._frictionCombine)));
  contact->SetRestitution(Combined(a._bounciness, b._bounciness, std::max(a._bounceCombine, b._bounceCombine)));
  // Counts touching forms, not colliders: a collider of three pieces may add three, and the touch
  // ends when the last one parts.
  ++pair.Contacts;
  pair.HasBegun = true;
}
void World2D::EndContact(b2Contact* contact) {
  --PairOf(*contact).Contacts;
}

// Finds all news before it reports the first one, because whoever is told may destroy or move anything.
void World2D::TellNews() {
  struct News {
    Ref<Collider2D> A, B;
    bool IsTrigger, Begins;
  };
  std::vector<News> all;
  for (Pair& pair : _pairs) {
    const bool isTrigger = pair.A->Of.IsTrigger() || pair.B->Of.IsTrigger();
    // A refit between steps ends the contacts and the next step begins them again. `IsKnown` stays
    // set meanwhile, so the colliders are not told twice.
    if (std::exchange(pair.HasBegun, false) && !std::exchange(pair.IsKnown, true))
      all.push_back({&pair.A->Of, &pair.B->Of, isTrigger, true});
    if (pair.Contacts == 0 && isTrigger) all.push_back({&pair.A->Of, &pair.B->Of, true, false});
  }
  // Ended pairs go before anyone is told, so a later touch makes a new pair and is news again.
  std::erase_if(_pairs, [](const Pair& pair) { return pair.Contacts == 0; });
  for (const auto& [a, b, isTrigger, begins] : all) {
    const auto event = !isTrigger ? &Collider2D::Touched : begins ? &Collider2D::Entered : &Collider2D::Left;
    if (a && b) (a.Get()->*event)(*b);
    if (a && b) (b.Get()->*event)(*a);
  }
}
}  // namespace engine
