#pragma once
#include <string>
#include <vector>

#include "engine/scene/Fields.h"

namespace engine {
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
  // Takes the largest size between these two at which the text fits its rectangle.
  bool AutoSize = false;
  float AutoSizeMin = 1, AutoSizeMax = 10;
  TextAlignment Alignment = TextAlignment::Centre;
  bool Bold = false, Italic = false;
  bool Wraps = true;
  bool Kerning = true;
  // In hundredths of the size.
  float CharacterSpacing = 0, WordSpacing = 0, LineSpacing = 0, ParagraphSpacing = 0;
  // Off for texts by players: every character is shown as it was typed.
  bool Markup = true;
  FIELDS(Record, Size, AutoSize, AutoSizeMin, AutoSizeMax, Alignment, Bold, Italic, Wraps, Kerning, CharacterSpacing,
         WordSpacing, LineSpacing, ParagraphSpacing, Markup)
};

// One shown character, in units of the text's object. An inline sprite counts as one, U+FFFC.
struct TextCharacter {
  char32_t Character;
  bool IsVisible;  // not a space or line break
  int Line;
  Vec2 BottomLeft, TopRight;  // of the drawn shape, without its outline
  float Origin, Advance;      // where its pen starts, and where the next one's does
  float Ascender, Baseline, Descender;
  // Its corners in the text's meshes: lower left, upper left, upper right, lower right.
  int Mesh, FirstVertex;
};

struct TextLine {
  int First, Count;   // its characters
  float Left, Right;  // without the spaces at its end
  float Ascender, Baseline, Descender;
};

struct TextLayout {
  std::vector<TextCharacter> Characters;
  std::vector<TextLine> Lines;
  float Size = 0;  // after auto-size
  Rect Area;       // what the lines take, from ascenders to descenders
  Rect Ink;        // what the drawn shapes take
};
}  // namespace engine
