/*
 * Measures a column of texts by their joined bounds, and shortens a text until it fits its
 * rectangle.
 */
#include "foundation/texts/GlyphTextUtils.h"

#include "engine/core/Unicode.h"
#include "engine/scene/RectFrame.h"
#include "engine/scene/SceneObject.h"

namespace game {
float GlyphTextUtils::GetTotalHeight(const std::vector<TextRenderer*>& texts) {
  Bounds column;
  for (const TextRenderer* text : texts) column.Add(text->WorldBounds());
  return column.Size().y;
}

void GlyphTextUtils::FitTextToWidth(TextRenderer& shown, const std::string& text) {
  const float width = shown.Object().GetOrAdd<RectFrame>().Size().x;
  constexpr size_t mostCharacters = 64;  // each try measures all of them, and other players choose their names
  std::u32string rest = ToCharacters(text).substr(0, mostCharacters);
  shown.SetText(ToText(rest));
  // The text is set before each measurement, because the size comes from the renderer itself. If
  // not even one character fits, a lone full stop remains.
  while (!rest.empty() && shown.PreferredSize().x > width) {
    // Spaces at the cut go too, so that the full stop follows a visible character.
    do rest.pop_back();
    while (!rest.empty() && rest.back() == U' ');
    shown.SetText(ToText(rest) + ".");
  }
}
}  // namespace game
