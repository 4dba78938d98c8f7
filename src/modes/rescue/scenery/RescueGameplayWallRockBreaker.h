#pragma once
#include <set>

#include "modes/rescue/scenery/RescueGameplayWallController.h"

namespace game {
class RescueLevelRockItem;

// Removes the rocks that the wall has left behind, or into which it jumps.
class RescueGameplayWallRockBreaker {
 public:
  // A jump spares some of the rocks that it meets: each with `spareChance`, and no more than `spareLimit`.
  RescueGameplayWallRockBreaker(const RescueGameplayWallController& wall, float spareChance, int spareLimit);

  // Those that lie farther along the wall's path than `wallT`.
  void DestroyRocksBehindWall(float wallT);
  // The same for a wall that has left its path: those that lie wholly behind its back.
  void DestroyRocksBehindWall(const FlatPose& wall);
  // Those in places that the wall's path does not reach.
  void DestroyRocksWithoutCell();
  // Those that the wall sweeps over from one place to the next, unless they are spared.
  void BreakOverlappedRocks(Vec2 from, Vec2 to, float angle);
  // Call this after each jump.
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
