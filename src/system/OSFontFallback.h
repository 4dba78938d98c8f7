#pragma once

namespace game {
// Texts by players hold characters that no shipped font has, and the device mostly does.
struct OSFontFallback {
  // From now on, the first such character adds one of its fonts for Japanese, with all the Han characters, and one for
  // Korean. Called once, at the start.
  static void Register();
};
}  // namespace game
