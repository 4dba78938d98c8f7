#pragma once

namespace game {
// A short celebration; the stars and the time left follow in a dialog of their own.
class LevelWonLogoDialog {
 public:
  static void Show(int starCount, int tryCount);
};
}  // namespace game
