#include "modes/rescue/scenery/RescueGameplayWallRockBreaker.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "levels/data/RandomService.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"

namespace game {
static Vec2 Place(const RescueLevelRockItem& rock) {
  return Vec2(rock.Object().Position());
}
static void DestroyRocks(const auto& isBroken) {
  for (RescueLevelRockItem* rock : RescueGameplayAreaService::Instance().GetRockItems())
    if (isBroken(*rock)) rock->Remove();
}

RescueGameplayWallRockBreaker::RescueGameplayWallRockBreaker(const RescueGameplayWallController& wall,
                                                             float spareChance, int spareLimit)
    : _spareChance(Clamp01(spareChance)), _spareLimit(size_t(std::max(spareLimit, 0))) {
  const BoxCollider2D* collider = wall.WallCollider();
  if (!collider || !wall.Body()) return;
  const FlatPose body = FlatPose::Of(wall.Body()->Object()), box = FlatPose::Of(collider->Object());
  _collider = {body.ToLocal(box.Position), box.Angle - body.Angle};
  const Mat4& world = collider->Object().WorldMatrix();
  _colliderSize = collider->Size() * Vec2(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])));
}

void RescueGameplayWallRockBreaker::DestroyRocksBehindWall(float wallT) {
  const RescuePathArea& area = RescueLevelLayoutBuilder::Instance().PathArea();
  DestroyRocks([&](const RescueLevelRockItem& rock) { return area.ProjectToT(Place(rock)) > wallT; });
}
void RescueGameplayWallRockBreaker::DestroyRocksBehindWall(const FlatPose& wall) {
  const RescuePathArea& area = RescueLevelLayoutBuilder::Instance().PathArea();
  const FlatPose box{wall.ToWorld(_collider.Position), wall.Angle};
  const float wallT = area.ProjectToT(box.Position), angle = glm::radians(_collider.Angle);
  const float halfDepth =
      (_colliderSize.x * std::abs(std::cos(angle)) + _colliderSize.y * std::abs(std::sin(angle))) / 2;
  DestroyRocks([&](const RescueLevelRockItem& rock) {
    return area.ProjectToT(Place(rock)) > wallT && box.ToLocal(Place(rock)).x > halfDepth + rock.BoundingRadius();
  });
}
void RescueGameplayWallRockBreaker::DestroyRocksWithoutCell() {
  const RescuePathArea& area = RescueLevelLayoutBuilder::Instance().PathArea();
  if (area.HasData()) DestroyRocks([&](const RescueLevelRockItem& rock) { return !area.HasCell(Place(rock)); });
}

void RescueGameplayWallRockBreaker::BreakOverlappedRocks(Vec2 from, Vec2 to, float angle) {
  const Vec2 begin = FlatPose{from, angle}.ToWorld(_collider.Position),
             end = FlatPose{to, angle}.ToWorld(_collider.Position);
  const FlatPose swept{(begin + end) / 2.f, _collider.Angle + angle};
  const Vec2 halfExtents = Vec2(glm::distance(begin, end) + _colliderSize.x, _colliderSize.y) / 2.f;
  for (RescueLevelRockItem* rock : RescueGameplayAreaService::Instance().GetRockItems()) {
    if (_spared.contains(rock) || !Overlaps(swept, halfExtents, Place(*rock), rock->BoundingRadius())) continue;
    const float roll = RescueLevelGenerationRandomService::Instance().Random(0.f, 1.f);
    if (roll <= _spareChance && _spared.size() < _spareLimit)
      _spared.insert(rock);
    else
      rock->Explode();
  }
}

bool RescueGameplayWallRockBreaker::Overlaps(const FlatPose& box, Vec2 halfExtents, Vec2 point, float radius) {
  const Vec2 local = box.ToLocal(point), gap = local - glm::clamp(local, -halfExtents, halfExtents);
  return glm::dot(gap, gap) <= radius * radius;
}
}  // namespace game
