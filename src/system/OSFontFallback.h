#pragma once

namespace game {
// Texts by players contain characters that no shipped font has, but most devices have fonts for them.
struct OSFontFallback {
  // From now on, the first such character adds one of the device's fonts for Japanese, with all the Han characters, and
  // one for Korean. Called once, at the start.
  static void Register();
};
}  // namespace game
