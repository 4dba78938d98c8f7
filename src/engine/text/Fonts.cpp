/*
 * Loads what texts share on first use and puts something in the place of what is missing, so that
 * a text can still be shown without its material, font or sprites.
 */
#include "engine/text/Fonts.h"

#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/files/Resources.h"
#include "engine/text/Markup.h"

namespace engine {
const std::shared_ptr<Material>& Fonts::DefaultMaterial() {
  if (!_defaultMaterial) _defaultMaterial = Resources::Instance().Load<Material>("Fonts/AguBlack_Default");
  if (!_defaultMaterial) {
    Log::Warning("no font material at Fonts/AguBlack_Default: texts are blocks");
    _defaultMaterial = std::make_shared<Material>("Text");
  }
  return _defaultMaterial;
}

std::shared_ptr<Font> Fonts::FontOf(const Material& material) {
  const std::string& path = material.Font();
  // A path that failed once is neither loaded nor reported again.
  if (!_missing.contains(path)) {
    if (auto font = Resources::Instance().Load<Font>(path)) return font;
    _missing.insert(path);
    if (!path.empty()) Log::Error("no font at '{}'", path);
  }
  // Falls back to the default material's font; comparing addresses ends the recursion there.
  return &material == DefaultMaterial().get() ? nullptr : FontOf(*DefaultMaterial());
}

const Glyph* Fonts::Find(const Font& font, char32_t character) {
  const Glyph* found = font.Find(character);
  // Takes the callback out before the call, so the slow search is not repeated for the next
  // missing character.
  if (!found) std::exchange(FindFallbacks, {})();
  for (size_t i = 0; !found && i < Fallbacks.size(); ++i) found = Fallbacks[i]->Find(character);
  return found;
}

const InlineSprites& Fonts::Sprites() {
  if (!_sprites) _sprites = Resources::Instance().Load<InlineSprites>("Fonts/Sprites");
  if (!_sprites) _sprites = std::make_shared<InlineSprites>();
  return *_sprites;
}
}  // namespace engine
