#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// What the home screen shows of the mission center by itself: its dialog, for one of three reasons, and banners.
class MissionCenterFlowTasks {
 public:
  // The player has never looked into it.
  static void RegisterJoin();
  // New chests can be reached.
  static void RegisterInfo();
  // It is over, and all that is left is claimed.
  static void RegisterForceClaim();
  // It is time to show them.
  static void RegisterBanners(Callback<> show);
};
}  // namespace game
