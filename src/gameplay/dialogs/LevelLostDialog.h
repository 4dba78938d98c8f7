#pragma once

namespace game {
// The end of a level that was not won: try again, or go home.
class LevelLostDialog {
 public:
  static void Show();
};
}  // namespace game
