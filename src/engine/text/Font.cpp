/*
 * Reads font files with FreeType and gives the measures and pictures of single characters. Read
 * and FindInstalled both end in Open, which also hands the font to Fonts to be kept. Find looks a
 * character up here and in the fallbacks, and Draw turns its curves into straight pieces for a
 * distance field. Glyphs are loaded in unscaled font units into the face's one slot, so what a
 * load gives must be used before the next one.
 */
#include "engine/text/Font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cmath>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/scene/FieldReaders.h"
#include "engine/text/Fonts.h"

namespace engine {
namespace {
struct FontFile : Record {
  std::string File;
  float Scale = 1;   // brings it to the apparent size of the others
  float Weight = 0;  // thickens each side of its strokes; a share of the size
  float Ascender = 0.966f, Descender = -0.234f;
  bool HasDottedZero = false;  // it would look like an 8 in the game, so the dot is left out
  std::vector<std::shared_ptr<Font>> Fallbacks;
  FIELDS(Record, File, Scale, Weight, Ascender, Descender, HasDottedZero, Fallbacks)
};

// Turns the curves of an outline into straight pieces, so short that nobody sees the difference.
class OutlineReader {
 public:
  OutlineReader(FT_Outline& outline, float scale) : _scale(scale) {
    // The zeros are shift and delta, which leave the coordinates as they are. The callbacks get
    // this object as their last argument and return 0, since any other value would stop the walk.
    const FT_Outline_Funcs calls = {MoveTo, LineTo, ConicTo, CubicTo, 0, 0};
    FT_Outline_Decompose(&outline, &calls, this);
  }
  std::vector<OutlinePiece> Pieces;

 private:
  static int MoveTo(const FT_Vector* to, void* reader) {
    OutlineReader& self = Self(reader);
    self._at = self.ToPixels(to);
    return 0;
  }
  static int LineTo(const FT_Vector* to, void* reader) {
    OutlineReader& self = Self(reader);
    self.AddLine(self.ToPixels(to));
    return 0;
  }
  static int ConicTo(const FT_Vector* control, const FT_Vector* to, void* reader) {
    // The same curve with two controls, a third of the way from this one to each end.
    OutlineReader& self = Self(reader);
    const Vec2 middle = self.ToPixels(control), end = self.ToPixels(to);
    self.AddCurve(glm::mix(middle, self._at, 1 / 3.f), glm::mix(middle, end, 1 / 3.f), end);
    return 0;
  }
  static int CubicTo(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* reader) {
    OutlineReader& self = Self(reader);
    self.AddCurve(self.ToPixels(control1), self.ToPixels(control2), self.ToPixels(to));
    return 0;
  }
  static OutlineReader& Self(void* reader) { return *static_cast<OutlineReader*>(reader); }
  Vec2 ToPixels(const FT_Vector* point) const { return Vec2(float(point->x), float(point->y)) * _scale; }
  void AddLine(Vec2 to) {
    if (to != _at) Pieces.push_back({_at, to});
    _at = to;
  }
  void AddCurve(Vec2 control1, Vec2 control2, Vec2 to) {
    const Vec2 from = _at;
    const float bend =
        std::max(glm::length(from - 2.f * control1 + control2), glm::length(control1 - 2.f * control2 + to));
    // With n pieces the error is at most 0.75 * bend / n², so this count keeps it below Precision.
    // A bend of 1 pixel gives 1 + int(3.87) = 4 pieces and an error of at most 0.047; a bend of 0
    // gives one piece.
    const int count = 1 + int(std::sqrt(bend * (0.75f / Precision)));
    for (int i = 1; i <= count; ++i) {
      // The last t is exactly 1, so the curve ends on `to` itself and leaves no gap.
      const float t = float(i) / float(count), s = 1 - t;
      AddLine(s * s * s * from + 3 * s * s * t * control1 + 3 * s * t * t * control2 + t * t * t * to);
    }
  }

  static constexpr float Precision = 0.05f;  // pixels
  const float _scale;
  Vec2 _at{0};
};
}  // namespace

std::shared_ptr<Font> Font::Open(const std::string& file, int face) {
  std::shared_ptr<Font> font(new Font);
  // If a step fails, the destructor releases what the earlier ones made. Bitmap fonts are refused,
  // as Draw needs outlines.
  if (FT_Init_FreeType(&font->_library) != 0 || FT_New_Face(font->_library, file.c_str(), face, &font->_face) != 0 ||
      !FT_IS_SCALABLE(font->_face))
    return nullptr;
  Fonts::Instance().Keep(font);
  return font;
}
std::shared_ptr<Font> Font::Read(const std::string& path) {
  const auto data = ReadRecordFile<FontFile>(path);
  if (!data) return nullptr;
  const auto file = Resources::Instance().FindFile(data->File, {".otf", ".ttf"});
  auto font = file ? Open(*file, 0) : nullptr;
  if (!font) {
    Log::Error("{}.json: no font at '{}'", path, data->File);
    return nullptr;
  }
  font->_scale = data->Scale;
  // Weight, ascender and descender are shares of the size already and are not multiplied by the
  // scale.
  font->_weight = data->Weight;
  font->_ascender = data->Ascender;
  font->_descender = data->Descender;
  // Otherwise this stays 0, FreeType's index for a missing character, which FindOwn never hands
  // out.
  if (data->HasDottedZero) font->_dottedZero = FT_Get_Char_Index(font->_face, '0');
  font->Fallbacks = std::move(data->Fallbacks);
  return font;
}
// Takes the first installed font that matches. FcFontList returns real matches only, where
// FcFontMatch would offer a substitute. Scale, weight and line measures keep their defaults.
std::shared_ptr<Font> Font::FindInstalled(const std::string& family, const std::string& style) {
  static const struct Library {
    ~Library() { FcFini(); }
  } library;  // the library keeps what it has read until the process ends
  const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> wanted(FcPatternCreate(), &FcPatternDestroy);
  const auto text = [](const std::string& name) { return reinterpret_cast<const FcChar8*>(name.c_str()); };
  FcPatternAddString(wanted.get(), FC_FAMILY, text(family));
  if (!style.empty()) FcPatternAddString(wanted.get(), FC_STYLE, text(style));
  const std::unique_ptr<FcObjectSet, decltype(&FcObjectSetDestroy)> asked(FcObjectSetBuild(FC_FILE, FC_INDEX, nullptr),
                                                                          &FcObjectSetDestroy);
  const std::unique_ptr<FcFontSet, decltype(&FcFontSetDestroy)> found(FcFontList(nullptr, wanted.get(), asked.get()),
                                                                      &FcFontSetDestroy);
  FcChar8* file = nullptr;
  int face = 0;
  // `file` points into `found`, so it must be used before that is destroyed.
  if (!found || found->nfont == 0 || FcPatternGetString(found->fonts[0], FC_FILE, 0, &file) != FcResultMatch) return {};
  FcPatternGetInteger(found->fonts[0], FC_INDEX, 0, &face);
  return Open(reinterpret_cast<const char*>(file), face);
}
Font::~Font() {
  // The face goes first, because it belongs to the library.
  if (_face) FT_Done_Face(_face);
  if (_library) FT_Done_FreeType(_library);
}

// A new entry starts zeroed and gets its owner only once the glyph has loaded, so a missing
// character is remembered too. Pointers to entries stay valid while the map grows.
const Glyph* Font::FindOwn(char32_t character) const {
  const auto [entry, isNew] = _glyphs.try_emplace(character);
  Glyph& glyph = entry->second;
  if (isNew) {
    glyph.Index = FT_Get_Char_Index(_face, character);
    if (glyph.Index != 0 && FT_Load_Glyph(_face, glyph.Index, FT_LOAD_NO_SCALE) == 0) {
      const FT_Glyph_Metrics& metrics = _face->glyph->metrics;
      // With 1000 units to the em and a scale of 1, an advance of 500 becomes 0.5.
      const float share = _scale / float(_face->units_per_EM);
      glyph.Owner = this;
      glyph.Advance = float(metrics.horiAdvance) * share;
      // A space keeps both corners at zero, so the weight gives it no shape.
      if (metrics.width > 0) {
        glyph.Low = Vec2(float(metrics.horiBearingX), float(metrics.horiBearingY - metrics.height)) * share - _weight;
        glyph.High = Vec2(float(metrics.horiBearingX + metrics.width), float(metrics.horiBearingY)) * share + _weight;
      }
    }
  }
  return glyph.Owner ? &glyph : nullptr;
}
const Glyph* Font::Find(char32_t character) const {
  const Glyph* found = FindOwn(character);
  // Each fallback searches its own fallbacks before the next one gets its turn.
  for (size_t i = 0; !found && i < Fallbacks.size(); ++i) found = Fallbacks[i]->Find(character);
  return found;
}

float Font::Kerning(const Glyph& left, const Glyph& right) const {
  FT_Vector move{0, 0};
  // Glyph indices mean something only within their own face, so pairs across fonts get no kerning.
  if (left.Owner == this && right.Owner == this)
    FT_Get_Kerning(_face, left.Index, right.Index, FT_KERNING_UNSCALED, &move);
  return float(move.x) * _scale / float(_face->units_per_EM);
}

DistanceField Font::Draw(const Glyph& glyph, float weight) const {
  if (FT_Load_Glyph(_face, glyph.Index, FT_LOAD_NO_SCALE) != 0) return {};
  FT_Outline& shape = _face->glyph->outline;
  // Cuts off the contours after the second, which removes the dot only if the file lists it last.
  if (glyph.Index == _dottedZero) shape.n_contours = std::min<short>(shape.n_contours, 2);
  const OutlineReader outline(shape, PixelsPerSize * _scale / float(_face->units_per_EM));
  // A total weight of 0.025 makes 1.6 pixels on each side.
  return DistanceField::Draw(outline.Pieces, (_weight + weight) * PixelsPerSize);
}
}  // namespace engine
