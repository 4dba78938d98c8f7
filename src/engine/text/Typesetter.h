#pragma once
#include "engine/core/StackMemory.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TextLayout.h"

namespace engine {
class Font;

// Finds a place for each character of a text.
class Typesetter {
 public:
  // Without a font characters are blocks.
  Typesetter(std::string_view text, const TextStyle& style, const Font* font);

  // In a room without width, lines are never wrapped.
  TextLayout LayOut(const Rect& room) const;
  // The same, but replaces the content of `layout` and uses its memory again.
  void LayOut(const Rect& room, TextLayout& layout) const;

 private:
  struct Item {
    MarkedCharacter Mark;
    const Glyph* Shape;
    float Advance;  // a share of its size
    LineBreak After;
  };
  struct Line {
    size_t First, End;
    float Width;  // without the spaces at its end
  };
  // One way to cut the text into lines.
  struct Flow {
    std::pmr::vector<Line> Lines;
    int Torn = 0;   // words that did not fit a line
    int Split = 0;  // lines that end inside a Japanese word
  };
  // A size with which the text may be set. `Tightness`, from 0 to 1, is how much it makes use of what the style allows
  // before it shrinks.
  struct Fit {
    float Size, Tightness = 0;
  };

  float SizeOf(const Item& item, const Fit& fit) const;
  float AdvanceOf(const Item& item, const Fit& fit) const;
  Flow Break(const Fit& fit, float width) const;
  Flow BreakEvenly(const Fit& fit, float width) const;
  TextLine Measure(const Line& line, const Fit& fit) const;
  float Gap(const Line& after, const Fit& fit) const;
  bool Fits(const Fit& fit, const Rect& room, bool keepsWords) const;
  Fit ChooseFit(const Rect& room) const;
  TextCharacter Place(const Item& item, const TextLine& line, float pen, const Fit& fit) const;

  const TextStyle& _style;
  float _ascender, _descender;
  mutable StackMemory<32 * 1024> _memory;  // holds all that is needed on the way, so a text may change in every frame
  std::pmr::vector<Item> _items{&_memory};
};
}  // namespace engine
