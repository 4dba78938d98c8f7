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
  // Shows the name of the player in gold. When the golden name would not fit, the text stays as it is.
  static void HandleGoldenName(TextRenderer& label);
  // The same, with particles around the name. Unscaled they fit a name as wide as "Bob".
  static void HandleGoldenNameWithParticle(TextRenderer& label, SceneObject& particles);
};
}  // namespace game
