#pragma once
#include <map>
#include <memory>

#include "engine/text/Font.h"

namespace engine {
class Texture;

// The picture of a character, and where it stands around the pen.
struct GlyphPicture {
  std::shared_ptr<Texture> Page;
  Rect Area;       // on the page from its upper left corner; the page is 1 wide and high
  Vec2 Low, High;  // from the pen, in shares of the text's size
};

// The distance fields of all characters that were ever shown, on pages that fill up one after another.
class GlyphPages {
 public:
  // The picture of a character, which must have a shape.
  const GlyphPicture& Find(const Glyph& glyph, bool bold);

 private:
  // Finds room for a picture of this size. The pictures fill a page row by row, in the order in which they come.
  Vec2 Place(int width, int height);

  std::map<std::pair<const Glyph*, bool>, GlyphPicture> _pictures;
  std::shared_ptr<Texture> _page;
  int _x = 0, _y = 0, _rowHeight = 0;
};
}  // namespace engine
