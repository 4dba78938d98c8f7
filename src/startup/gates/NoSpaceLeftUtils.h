#pragma once
#include "foundation/Namespace.h"

namespace game {
// The device has no room left for what the game wants to keep.
class NoSpaceLeftUtils {
 public:
  // Tells the player. A game that has not come to his data by then ends when he has read it.
  static void ShowPopup();
};
}  // namespace game
