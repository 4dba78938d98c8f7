#pragma once
#include <set>

#include "modes/rescue/scenery/RescueGameplayWallController.h"

namespace game {
class RescueLevelRockItem;

// Takes the rocks away that the wall has left behind, or that it jumps into.
class RescueGameplayWallRockBreaker {
 public:
  // Of those that a jump meets, some are spared: each by chance, and no more than the limit.
  RescueGameplayWallRockBreaker(const RescueGameplayWallController& wall, float spareChance, int spareLimit);

  // Beyond that place of the wall's path.
  void DestroyRocksBehindWall(float wallT);
  // The same for a wall that has left its path: those that lie wholly behind its back.
  void DestroyRocksBehindWall(const FlatPose& wall);
  // Where no way of the wall leads.
  void DestroyRocksWithoutCell();
  // Those that the wall sweeps over from one place to the next.
  void BreakOverlappedRocks(Vec2 from, Vec2 to, float angle);
  // After each jump.
  void ClearSparedRocks() { _spared.clear(); }

  // Whether a circle touches a box that is turned by so many degrees.
  static bool Overlaps(const FlatPose& box, Vec2 halfExtents, Vec2 point, float radius);

 private:
  std::set<const RescueLevelRockItem*> _spared;
  const float _spareChance;
  const size_t _spareLimit;
  // The collider in the body's units.
  FlatPose _collider;
  Vec2 _colliderSize{0};
};
}  // namespace game
