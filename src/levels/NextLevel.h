#pragma once
#include "foundation/containers/Listed.h"

namespace game {
enum class LevelKind { Match, Rescue };

// Before some match levels comes a level of another kind, which does not change the player's level number. Its mode
// lists itself here, from its own source file:
//   static const Listed<NextLevel> Rescue{{LevelKind::Rescue, &IsPending, &IsReady}};
// Whatever greets the player at his new match level waits until he has played the other one. Its mode registers that
// then.
struct NextLevel {
  LevelKind At;
  // Asked as soon as a level is won: whether such a level is due before the player's new match level, with all its
  // files on the device.
  bool (*IsPending)();
  // Asked on the home screen: whether that level is also loaded, so that the play button can open it.
  bool (*IsReady)();

  static LevelKind Pending();
  static LevelKind Ready();
};
}  // namespace game
