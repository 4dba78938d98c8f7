#pragma once

namespace game {
class ResetUtils {
 public:
  // Called when the server has deleted the only player of this device: deletes all that the game keeps here, and quits.
  static void WipeProgress();
  static void DeleteLocalData();
};
}  // namespace game
