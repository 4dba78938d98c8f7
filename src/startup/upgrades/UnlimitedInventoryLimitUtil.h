#pragma once

namespace game {
// Free times that end later than is allowed today, as earlier versions of the game gave them.
class UnlimitedInventoryLimitUtil {
 public:
  static void TryLimitUnlimitedInventories();
};
}  // namespace game
