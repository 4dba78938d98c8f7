#pragma once
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// Helpers for texts on the screen. The size of a single text is known by its layout: text.Layout().Ink for the shown
// text, text.LayoutOf(other) for another one.
class GlyphTextUtils {
 public:
  // The height of the column that these texts form.
  static float GetTotalHeight(const std::vector<TextRenderer*>& texts);
  // Shows the text, or as much of its beginning as fits the rectangle with a full stop behind it.
  static void FitTextToWidth(TextRenderer& shown, const std::string& text);
};
}  // namespace game
