/*
 * Answers casts and overlap queries against the flat world, and passes steps, rules and layer
 * changes on to World2D. A query goes through Search, which brings the library up to date with the
 * scene objects and hands over candidates by bounding box; the exact tests follow in the
 * callbacks. Results are collected in full before they are sorted and cut to the caller's span.
 * FindShifts changes nothing in the world and blends the poses before and after the last step.
 */
#include "engine/physics2d/Physics2D.h"

#include <box2d/b2_distance.h>

#include <algorithm>

#include "engine/physics2d/World2D.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
// Calls `see` with each solid form on these layers whose bounding box may touch this box.
template <class See>
void Search(World2D& world, Vec2 low, Vec2 high, LayerMask layers, See see) {
  struct Query : b2QueryCallback {
    Query(LayerMask layers, See& see) : Layers(layers), Seen(see) {}
    const LayerMask Layers;
    See& Seen;
    bool ReportFixture(b2Fixture* form) override {
      Shape2D& shape = *reinterpret_cast<Shape2D*>(form->GetUserData().pointer);
      // A mask of 5 holds layers 0 and 2, so for layer 2 this gives 5 >> 2 & 1 = 1.
      if (Layers >> shape.Layer & 1 && !form->IsSensor()) Seen(shape, *form);
      return true;
    }
  } query(layers, see);
  // Without this, objects that were moved since the last step would be found at their old places.
  world.Follow();
  world.Library.QueryAABB(&query, {To(low), To(high)});
}

// How far a circle gets, as a share of its way, before it meets the form; above 1 when it passes by.
float ShareOfWay(const b2CircleShape& circle, Vec2 from, Vec2 way, const b2Fixture& form, Vec2& point) {
  const b2Transform start(To(from), b2Rot(0)), &there = form.GetBody()->GetTransform();
  // The shape cast reports no hit for forms that overlap at the start, so this case is settled
  // first, with a share of 0.
  if (b2TestOverlap(&circle, 0, form.GetShape(), 0, start, there)) {
    point = from;
    return 0;
  }
  b2ShapeCastInput input;
  input.proxyA.Set(form.GetShape(), 0);
  input.proxyB.Set(&circle, 0);
  input.transformA = there;
  input.transformB = start;
  input.translationB = To(way);
  b2ShapeCastOutput output;
  if (!b2ShapeCast(&output, &input)) return 2;
  point = From(output.point);
  return output.lambda;
}

// Copies the nearest hit of each collider, nearest first. If two are equally near, the older object comes first.
size_t Sorted(std::vector<CastHit2D>& all, std::span<CastHit2D> hits) {
  std::sort(all.begin(), all.end(), [](const CastHit2D& a, const CastHit2D& b) {
    return a.Distance != b.Distance ? a.Distance < b.Distance : a.Collider->Object().Id() < b.Collider->Object().Id();
  });
  size_t count = 0;
  // An outline cut into several pieces can give several hits for one collider. As they come
  // nearest first, the one that is kept is the nearest.
  for (const CastHit2D& hit : all) {
    const auto isSame = [&](const CastHit2D& other) { return other.Collider == hit.Collider; };
    if (count < hits.size() && std::none_of(hits.begin(), hits.begin() + long(count), isSame)) hits[count++] = hit;
  }
  return count;
}
}  // namespace

Physics2D::Physics2D() : _world(std::make_unique<World2D>()) {}
// Must stand here, where World2D is complete. The header only declares it, and unique_ptr could
// not delete it there.
Physics2D::~Physics2D() = default;

void Physics2D::SetRules(const Rules2D& rules) {
  _rules = rules;
  _world->Library.SetGravity(To(rules.Gravity));
  _world->Library.SetContinuousPhysics(rules.IsContinuous);
}
void Physics2D::IgnoreLayers(int a, int b, bool ignore) {
  _world->Layers.Ignore(a, b, ignore);
  // One layer is enough, because each pair that the change concerns has a shape on `a`.
  _world->Refilter(a);
}

void Physics2D::Step() {
  if (_simulates) _world->Step(_rules);
}
void Physics2D::FindShifts(float share, std::unordered_map<const SceneObject*, Mat4>& shifts) const {
  // While no steps run, the last pose grows old, and blending with it would make bodies sway as
  // `share` changes.
  if (!_simulates) return;
  for (const RigidBody2D* body : _world->Bodies) {
    if (!body->HasLed()) continue;
    const SceneObject& object = body->Object();
    const Vec3 to = object.Position();
    // If the step led from x = 0 to x = 1 and `share` is 0.25, `back` is -0.75 and the body is
    // drawn at 0.25.
    const Vec2 back = (body->_last.Position - Vec2(to)) * (1 - share);
    const float turn = (body->_last.Angle - body->_handle->GetAngle()) * (1 - share);
    if (back == Vec2(0) && turn == 0) continue;
    Mat4 shift = glm::mat4_cast(glm::angleAxis(turn, Vec3(0, 0, 1)));
    // Turns about the object's position instead of the world's origin: the point `to` itself lands
    // on `to` plus `back`.
    shift[3] = Vec4(to + Vec3(back, 0) - glm::mat3(shift) * to, 1);
    shifts.emplace(&object, shift);
  }
}

size_t Physics2D::RayCast(Vec2 from, Vec2 direction, float length, LayerMask layers, std::span<CastHit2D> hits) {
  return CircleCast(from, 0, direction, length, layers, hits);
}
size_t Physics2D::CircleCast(Vec2 from, float radius, Vec2 direction, float length, LayerMask layers,
                             std::span<CastHit2D> hits) {
  b2CircleShape circle;
  circle.m_radius = radius;
  const Vec2 way = Vec2(Normalized(Vec3(direction, 0))) * length;
  std::vector<CastHit2D> all;
  Search(*_world, glm::min(from, from + way) - radius, glm::max(from, from + way) + radius, layers,
         [&](Shape2D& shape, b2Fixture& form) {
    Vec2 point;
    const float share = ShareOfWay(circle, from, way, form, point);
    if (share <= 1) all.push_back({share * length, point, &shape.Of, shape.Body});
  });
  return Sorted(all, hits);
}
size_t Physics2D::OverlapCircle(Vec2 centre, float radius, LayerMask layers, std::span<Collider2D*> found) {
  b2CircleShape circle;
  circle.m_radius = radius;
  const b2Transform at(To(centre), b2Rot(0));
  std::vector<Collider2D*> all;
  Search(*_world, centre - radius, centre + radius, layers, [&](Shape2D& shape, b2Fixture& form) {
    if (b2TestOverlap(&circle, 0, form.GetShape(), 0, at, form.GetBody()->GetTransform())) all.push_back(&shape.Of);
  });
  std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->Object().Id() < b->Object().Id(); });
  all.erase(std::unique(all.begin(), all.end()), all.end());
  const size_t count = std::min(all.size(), found.size());
  std::copy_n(all.begin(), count, found.begin());
  return count;
}
}  // namespace engine
