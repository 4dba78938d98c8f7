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
  std::u32string rest = ToCharacters(text);
  shown.SetText(text);
  while (!rest.empty() && shown.PreferredSize().x > width) {
    do rest.pop_back();
    while (!rest.empty() && rest.back() == U' ');
    shown.SetText(ToText(rest) + ".");
  }
}
}  // namespace game
