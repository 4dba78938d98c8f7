#pragma once
#include "foundation/Namespace.h"

namespace game {
// What the home screen shows of the season pass by itself.
class RivetPassFlowTasks {
 public:
  // The stars of a won level fly into the tile.
  static void RegisterProgress(int stars);
  // The premium pass is bought: the player sees what it brings, and then his golden path.
  static void RegisterActivation();
  // The pass is over, and pays what is left.
  static void RegisterFinished();
  static void RegisterJoin();

  enum class InfoReason { LongUnseen, PathCompleted, ExtraRewardReached };
  static void RegisterInfo(InfoReason reason);
};
}  // namespace game
