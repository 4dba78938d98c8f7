#pragma once
#include "foundation/containers/Listed.h"

namespace game {
enum class LevelKind { Match, Rescue };

// Before some match levels comes a level of another kind, which does not change the player's level number. Its mode
// lists itself here, from its own source file:
//   static const Listed<NextLevel> Rescue{{LevelKind::Rescue, &IsPending, &IsReady}};
// What would greet the player at his new match level waits until he has played it: the mode registers that then.
struct NextLevel {
  LevelKind At;
  // Asked as soon as a level is won: one is due for the player's current level, and all its files are on the device.
  bool (*IsPending)();
  // Asked at home: it is loaded as well, so that the play button opens it.
  bool (*IsReady)();

  static LevelKind Pending();
  static LevelKind Ready();
};
}  // namespace game
