#pragma once

namespace game {
// Shortens free times that end later than is allowed today. Earlier versions of the game gave such times.
class UnlimitedInventoryLimitUtil {
 public:
  static void TryLimitUnlimitedInventories();
};
}  // namespace game
