#pragma once
#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Where and when the little things fly out of a display of the home screen while the player collects progress.
class DisplayUtils {
 public:
  // `side` is 1 for a display left of the middle and -1 otherwise, so that they come out towards the middle. Totals
  // without a fixed layout ignore it.
  static Vec3 GetCollectObjectPosition(int total, int index, float side);
  // Seconds from one of them to the next.
  static float GetCollectDelay(int total);
};
}  // namespace game
