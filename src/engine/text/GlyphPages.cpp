/*
 * Draws a character's distance field when it is first asked for, normal and bold apart, and packs
 * it into shared textures.
 */
#include "engine/text/GlyphPages.h"

#include "engine/drawing/Texture.h"

namespace engine {
constexpr int PageSize = 2048;
constexpr float BoldWeight = 0.025f;

Vec2 GlyphPages::Place(int width, int height) {
  // A picture 50 wide at 2010 would end at 2060, past 2048, so it starts a new row.
  if (_x + width > PageSize) {
    _x = 0;
    _y += std::exchange(_rowHeight, 0);
  }
  // Earlier pages live on through the pictures that point to them.
  if (!_page || _y + height > PageSize) {
    _page = std::make_shared<Texture>(PageSize, PageSize, Texture::Format::Distances);
    _x = _y = _rowHeight = 0;
  }
  _rowHeight = std::max(_rowHeight, height);
  return {std::exchange(_x, _x + width), _y};
}

const GlyphPicture& GlyphPages::Find(const Glyph& glyph, bool bold) {
  const auto [entry, isNew] = _pictures.try_emplace({&glyph, bold});
  GlyphPicture& picture = entry->second;
  if (isNew) {
    const DistanceField field = glyph.Owner->Draw(glyph, bold ? BoldWeight : 0);
    // Place may start a new page, so `_page` is read only afterwards.
    const Vec2 size(field.Width, field.Height), at = Place(field.Width, field.Height);
    _page->Write(int(at.x), int(at.y), field.Width, field.Height, field.Pixels);
    picture.Page = _page;
    picture.Area = {at.x / PageSize, at.y / PageSize, size.x / PageSize, size.y / PageSize};
    picture.Low = field.LowerLeft / Font::PixelsPerSize;
    picture.High = (field.LowerLeft + size) / Font::PixelsPerSize;
  }
  return picture;
}
}  // namespace engine
