#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/text/DistanceField.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {
class Font;

// A character of a font. All measures are shares of the text's size.
struct Glyph {
  const Font* Owner;
  unsigned Index;
  float Advance;   // from this character's pen position to the next one's
  Vec2 Low, High;  // corners of the shape, from the pen; equal for a space
};

// The characters of a font file, described by a data file: {"File": "Fonts/Dosis-ExtraBold", "Fallbacks": [...]}.
class Font {
 public:
  static std::shared_ptr<Font> Read(const std::string& path);
  // A font that is installed on the device, such as "Noto Sans CJK JP" in the style "Medium". Null if there is none.
  static std::shared_ptr<Font> FindInstalled(const std::string& family, const std::string& style);
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // From the baseline to the top and bottom of a line. Capitals stand in its middle.
  float Ascender() const { return _ascender; }
  float Descender() const { return _descender; }

  // This font's glyph for the character, or that of the first fallback that has it. Null if none has.
  const Glyph* Find(char32_t character) const;
  // What is added to the advance between these two characters.
  float Kerning(const Glyph& left, const Glyph& right) const;
  // In search order.
  std::vector<std::shared_ptr<Font>> Fallbacks;

  // The size of the text, in pixels, at which distance fields are drawn.
  static constexpr float PixelsPerSize = 64;
  // `weight` thickens the glyph by a share of the size, in addition to the font's own weight.
  DistanceField Draw(const Glyph& glyph, float weight) const;

 private:
  Font() = default;
  // Null, without a log line, if the file is no font.
  static std::shared_ptr<Font> Open(const std::string& file, int face);
  const Glyph* FindOwn(char32_t character) const;

  FT_LibraryRec_* _library = nullptr;
  FT_FaceRec_* _face = nullptr;
  float _scale = 1, _weight = 0, _ascender = 1, _descender = 0;
  unsigned _dottedZero = 0;
  mutable std::unordered_map<char32_t, Glyph> _glyphs;  // found so far; Owner is null if the font lacks the character
};
}  // namespace engine
