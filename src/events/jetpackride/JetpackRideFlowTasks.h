#pragma once
#include "foundation/Namespace.h"

namespace game {
// What the home screen shows of the jetpack ride by itself.
class JetpackRideFlowTasks {
 public:
  // The step of a won level flies into the tile.
  static void RegisterProgress();
  // The tile loses what the last level has cost.
  static void RegisterFail();
  // The dialog opens because the event is over, or because all checkpoints are passed.
  static void RegisterResult();
  // The dialog opens to show how high the player is. `isFirst`: he has never seen it, so it comes before he can play
  // on.
  static void RegisterInfo(bool isFirst);
};
}  // namespace game
