#pragma once
#include "foundation/Namespace.h"

namespace game {
// The device has no room left for what the game wants to keep.
class NoSpaceLeftUtils {
 public:
  // Tells the player, above all else that he sees. If his data could not be opened yet, the game ends when he has read
  // it.
  static void ShowPopup();
};
}  // namespace game
