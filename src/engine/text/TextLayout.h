#pragma once
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/text/Markup.h"

namespace engine {
struct Glyph;

// Where a text stands in its rectangle: the sum of a side (left 1, centre 2, right 4) and a height (top 256, middle
// 512, bottom 1024).
enum class TextAlignment {
  TopLeft = 257,
  Top = 258,
  TopRight = 260,
  Left = 513,
  Centre = 514,
  Right = 516,
  BottomLeft = 1025,
  Bottom = 1026,
  BottomRight = 1028
};

// All that decides the shape of a text beside its font.
struct TextStyle : Record {
  float Size = 5;  // 10 is one unit high
  // Takes the largest size between these two at which the text fits its rectangle. Before it shrinks, characters may
  // get narrower by some percent, and lines closer by some hundredths of the size.
  bool AutoSize = false;
  float AutoSizeMin = 1, AutoSizeMax = 10, AutoSizeWidth = 0, AutoSizeLine = 0;
  TextAlignment Alignment = TextAlignment::Centre;
  bool Bold = false, Italic = false;
  bool Wraps = true;
  bool Kerning = true;
  // In hundredths of the size.
  float CharacterSpacing = 0, WordSpacing = 0, LineSpacing = 0, ParagraphSpacing = 0;
  // Off for texts by players: every character is shown as it was typed.
  bool Markup = true;
  FIELDS(Record, Size, AutoSize, AutoSizeMin, AutoSizeMax, AutoSizeWidth, AutoSizeLine, Alignment, Bold, Italic, Wraps,
         Kerning, CharacterSpacing, WordSpacing, LineSpacing, ParagraphSpacing, Markup)
};

// One shown character, in units of the text's object. An inline sprite counts as one, U+FFFC.
struct TextCharacter {
  char32_t Character = 0;
  bool IsVisible = false;  // not a space or line break
  int Line = 0;
  Vec2 BottomLeft{0}, TopRight{0};  // of the drawn shape, without its outline
  float Origin = 0, Advance = 0;    // where its pen starts, and where the next one's does
  float Ascender = 0, Baseline = 0, Descender = 0;
  // Its corners in the text's meshes: lower left, upper left, upper right, lower right. Known once somebody has asked
  // for the meshes.
  int Mesh = 0, FirstVertex = 0;

  // What its picture is made from.
  const Glyph* Shape = nullptr;
  MarkedCharacter Mark;
  Vec2 Scale{0};  // from the shape's own measures to units
};

struct TextLine {
  int First = 0, Count = 0;   // its characters
  float Left = 0, Right = 0;  // without the spaces at its end
  float Ascender = 0, Baseline = 0, Descender = 0;
};

struct TextLayout {
  std::vector<TextCharacter> Characters;
  std::vector<TextLine> Lines;
  float Size = 0;  // after auto-size
  Rect Area;       // what the lines take, from ascenders to descenders
  Rect Ink;        // what the drawn shapes take
};
}  // namespace engine
