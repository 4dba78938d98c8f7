#pragma once
#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// Gives a text the golden look, or takes it away again.
class GoldenTextHelper {
 public:
  static void HandleShiny(TextRenderer& text, bool shouldUseShinyText);
};

class PassGoldenNameUtils {
 public:
  // Makes the label golden, and shows the player's nickname in it if that has three to six characters.
  static void HandleGoldenName(TextRenderer& label);
  // The same, and scales `particles` to the width of the nickname. At scale 1 they fit the name "Bob".
  static void HandleGoldenNameWithParticle(TextRenderer& label, SceneObject& particles);
};
}  // namespace game
