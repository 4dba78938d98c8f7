#pragma once

namespace game {
// Shortens free times that end later than is allowed today. Earlier versions of the game gave such times. With a clock
// that is behind, those of today look just as long: nothing happens until the server has told the time.
class UnlimitedInventoryLimitUtil {
 public:
  static void TryLimitUnlimitedInventories();
};
}  // namespace game
