#pragma once
#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// The golden look of names, and the way back to how a text was before.
class GoldenTextHelper {
 public:
  static void HandleShiny(TextRenderer& text, bool shouldUseShinyText);
};

class PassGoldenNameUtils {
 public:
  // Shows the player's own name in gold. One that would not fit leaves the text as it is.
  static void HandleGoldenName(TextRenderer& label);
  // The same with particles around it, which are made for a name of the width of "Bob".
  static void HandleGoldenNameWithParticle(TextRenderer& label, SceneObject& particles);
};
}  // namespace game
