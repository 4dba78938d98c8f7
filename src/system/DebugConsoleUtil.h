#pragma once
#include <cstdint>

namespace game {
// What a developer's console asks of the game.
class DebugConsoleUtil {
 public:
  // 0 while no player's data is open.
  static int64_t UserId();
  // How much of the screen's height lies above the safe area.
  static float GetTopSafeOffsetToScreenRatio();
};
}  // namespace game
