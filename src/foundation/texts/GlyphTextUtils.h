#pragma once
#include <string>
#include <vector>

#include "engine/text/TextRenderer.h"
#include "foundation/Namespace.h"

namespace game {
// What a text takes stands in its layout: text.Layout().Ink for what is seen, text.LayoutOf(other) for another text.
class GlyphTextUtils {
 public:
  // Of the column that the texts form where they stand.
  static float GetTotalHeight(const std::vector<TextRenderer*>& texts);
  // Shows the text, or as much of its beginning as fits the rectangle with a full stop behind it.
  static void FitTextToWidth(TextRenderer& shown, const std::string& text);
};
}  // namespace game
