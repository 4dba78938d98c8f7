/*
 * Builds the box from which things are thrown onto the board, and finds places in it where a new
 * one fits. The constructor turns a root object towards the mouth and hangs a trigger, a door and
 * three walls on it, sized from _interior. TryGetFreeSpot then asks the physics world about spots
 * inside, in world coordinates.
 */
#include "modes/rescue/pile/RescueSpawnerBox.h"

#include <cmath>

#include "engine/physics2d/Physics2D.h"
#include "engine/scene/SceneObject.h"
#include "modes/rescue/pile/RescueLayers.h"

namespace game {
namespace {
constexpr float Thickness = 0.5f;
constexpr int PlacementAttempts = 12;
}  // namespace

RescueSpawnerBox::RescueSpawnerBox(const RescueSpawnerData& data, SceneObject& board)
    : _interior(glm::max(data.SpawnBoxSize, Vec2(0))), _root(&SceneObject::Create("SpawnerBox", &board)) {
  const Vec2 mouth = data.SpawnBoxDirection;
  _root->SetLocalPosition({data.SpawnPosition, 0});
  // A mouth of (1, 0) has the angle 0 and gives -90 degrees, which turns the y axis to +x; (0, 1)
  // gives 0.
  _root->SetLocalEuler({0, 0, glm::degrees(std::atan2(mouth.y, mouth.x)) - 90});  // its y axis leads out of it
  const auto add = [this](const char* name, int layer, Vec2 middle, Vec2 size) {
    SceneObject& part = SceneObject::Create(name, _root.Get());
    part.SetLocalPosition({middle, 0});
    part.SetLayer(layer);
    part.Add<BoxCollider2D>().SetSize(size);
    return part.Get<BoxCollider2D>();
  };
  const Vec2 half = _interior / 2.f;
  add("Gate", RescueLayers::Gate, Vec2(0), _interior)->SetTrigger(true);
  // Keeps what has left the box from coming back in: here, beside the screen, nobody could tap it.
  add("Door", RescueLayers::Door, Vec2(0), _interior);
  // Walls lie outside the interior: their middles are half a Thickness beyond its edge, so the
  // full _interior stays free.
  add("Wall_Back", RescueLayers::SpawnerWall, {0, -half.y - Thickness / 2}, {_interior.x, Thickness});
  for (const float side : {-1.f, 1.f})
    add("Wall_Side", RescueLayers::SpawnerWall, {side * (half.x + Thickness / 2), 0}, {Thickness, _interior.y});
}
RescueSpawnerBox::~RescueSpawnerBox() {
  if (_root) _root->Destroy();
}

Vec2 RescueSpawnerBox::RandomPoint(float radius, IRandom& random) const {
  // Keeps the circle inside: an interior of 4 by 2 and a radius of 0.5 leave ±1.5 across and ±0.5
  // deep. A circle too large for the box gets the middle.
  const Vec2 room = glm::max(_interior / 2.f - radius, Vec2(0));
  const float across = random.Next(-room.x, room.x), deep = random.Next(-room.y, room.y);
  return Vec2(_root->ToWorld({across, deep, 0}));
}
std::optional<Vec2> RescueSpawnerBox::TryGetFreeSpot(float radius, bool isRandom, IRandom& random) const {
  const LayerMask thrown = LayerMask(1) << RescueLayers::Thrown;
  // The middle is the same each time, so it is tried just once.
  for (int i = 0; i < (isRandom ? PlacementAttempts : 1); ++i) {
    const Vec2 point = isRandom ? RandomPoint(radius, random) : Vec2(_root->Position());
    Collider2D* hit;
    if (Physics2D::Instance().OverlapCircle(point, radius, thrown, {&hit, 1}) == 0) return point;
  }
  return {};
}
}  // namespace game
