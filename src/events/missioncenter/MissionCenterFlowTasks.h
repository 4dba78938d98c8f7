#pragma once
#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// What the home screen shows of the mission center by itself: its dialog, for one of three reasons, and banners.
class MissionCenterFlowTasks {
 public:
  // For a player who has never opened the dialog.
  static void RegisterJoin();
  // For new chests within reach.
  static void RegisterInfo();
  // For an event that is over: the dialog claims all that is left.
  static void RegisterForceClaim();
  // Calls `show` when it is time for banners.
  static void RegisterBanners(Callback<> show);
};
}  // namespace game
