#pragma once

namespace game {
class ResetUtils {
 public:
  // The server's order to forget this player: deletes all that the game keeps on the device, and ends it.
  static void WipeProgress();
  static void DeleteLocalData();
};
}  // namespace game
