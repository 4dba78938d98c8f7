#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Single.h"
#include "engine/text/GlyphPages.h"

namespace engine {
class Material;
struct InlineSprites;

// What all texts share.
class Fonts : public Single<Fonts> {
 public:
  // The look of texts without a material: "Fonts/AguBlack_Default".
  const std::shared_ptr<Material>& DefaultMaterial();
  // The font that a material names, or the default one's. Null where that is missing, too: texts are blocks then.
  std::shared_ptr<Font> FontOf(const Material& material);
  // Fonts of the device, for characters that no shipped font has.
  std::vector<std::shared_ptr<Font>> Fallbacks;
  // Called to fill `Fallbacks` when the first such character appears, because the search takes a while.
  Callback<> FindFallbacks;
  // Searches the font, its fallbacks, and then the fallbacks of all texts. Null when no font has the character.
  const Glyph* Find(const Font& font, char32_t character);
  // Keeps a font loaded for good, because layouts point to its glyphs.
  void Keep(std::shared_ptr<Font> font) { _fonts.push_back(std::move(font)); }
  // Emoji, and what <sprite name="coin"> shows.
  const InlineSprites& Sprites();
  GlyphPages Pages;

 private:
  std::shared_ptr<Material> _defaultMaterial;
  std::shared_ptr<InlineSprites> _sprites;
  std::vector<std::shared_ptr<Font>> _fonts;
  std::set<std::string> _missing;  // paths that were reported already
};
}  // namespace engine
