/*
 * Turns marked-up text into lines of placed characters within a rectangle. The constructor makes
 * an item for each character or sprite, with its advance as a share of its size, so that the same
 * items can be measured at many sizes. LayOut first chooses a size and a tightness, then cuts the
 * items into lines, stacks these downwards from zero and finally moves them to where the alignment
 * wants them. The search for a size runs the same line breaking as the final layout, so a change
 * to how Break measures also changes which size is chosen.
 */
#include "engine/text/Typesetter.h"

#include <algorithm>
#include <limits>

#include "engine/drawing/Sprite.h"
#include "engine/text/Font.h"
#include "engine/text/Fonts.h"

namespace engine {
namespace {
// A size of 36 becomes a scale of 3.6 units, by which advances and shapes are multiplied.
constexpr float SizesPerUnit = 10;
constexpr float SpriteGap = 0.04f;  // on both sides, as a share of its size

bool IsSpace(char32_t c) {
  return c == ' ' || c == 0xa0 || c == 0x202f || c == 0x3000;
}
bool IsLineEnd(char32_t c) {
  return c == '\n';
}

float WidthOf(const InlineSprite& sprite) {
  return sprite.Picture ? sprite.Height * sprite.Picture->Size.x / sprite.Picture->Size.y : sprite.Height;
}

// The largest value for which the condition holds, given that it holds for all smaller ones. If it never holds, `low`.
template <class F>
float FindLargest(float low, float high, const F& holds) {
  // Tried first, because halving would come close to the upper end without reaching it.
  if (holds(high)) return high;
  // Ten halvings leave the result at most 1/1024 of the range below the true limit. `low` itself
  // is not tried, so a caller can get a value for which the condition fails.
  for (int i = 0; i < 10; ++i) {
    const float middle = (low + high) / 2;
    (holds(middle) ? low : high) = middle;
  }
  return low;
}
}  // namespace

// The style is kept by reference and has to outlive the Typesetter.
Typesetter::Typesetter(std::string_view text, const TextStyle& style, const Font* font)
    : _style(style), _ascender(font ? font->Ascender() : 1), _descender(font ? font->Descender() : 0) {
  Fonts& fonts = Fonts::Instance();
  const Glyph* const missing = font ? fonts.Find(*font, U'□') : nullptr;
  std::pmr::vector<MarkedCharacter> marks = ReadMarkup(text, style.Markup, fonts.Sprites(), &_memory);
  _items.reserve(marks.size());
  for (MarkedCharacter& mark : marks) {
    mark.Bold |= style.Bold;
    mark.Italic |= style.Italic;
    // Half a size is the advance of a block, kept when there is no font or when neither the
    // character nor its substitute has a shape.
    Item item{mark, nullptr, 0.5f, LineBreak::Never};
    if (mark.Sprite) {
      item.Advance = WidthOf(*mark.Sprite) + 2 * SpriteGap;
    } else if (IsLineEnd(mark.Character)) {
      item.Advance = 0;
    } else if (font) {
      // Drawn like a plain space, while the mark keeps the original character for the choice of
      // line breaks below.
      const bool isNoBreakSpace = mark.Character == 0xa0 || mark.Character == 0x202f;
      item.Shape = fonts.Find(*font, isNoBreakSpace ? U' ' : mark.Character);
      if (!item.Shape) item.Shape = missing;
      if (item.Shape) item.Advance = item.Shape->Advance;
    }
    // Spacing is in hundredths of the size: 5 adds 0.05. A line end gets none and keeps its
    // advance of 0.
    if (!IsLineEnd(mark.Character)) item.Advance += style.CharacterSpacing / 100;
    if (IsSpace(mark.Character)) item.Advance += style.WordSpacing / 100;
    // Whether a line may end after a character depends on the next one, so it is settled one step
    // late. The last item keeps Never, and Break closes the last line itself.
    if (!_items.empty()) {
      Item& last = _items.back();
      last.After = BreakBetween(last.Mark.Character, mark.Character);
      if (style.Kerning && last.Shape && item.Shape)
        last.Advance += last.Shape->Owner->Kerning(*last.Shape, *item.Shape);
    }
    _items.push_back(std::move(item));
  }
}

// A size of its own does not follow the fit: a mark of 0.5 at a fit of 40 gives 2 units, but an
// own size of 30 gives 3 at any fit.
float Typesetter::SizeOf(const Item& item, const Fit& fit) const {
  return item.Mark.Size * (item.Mark.HasOwnSize ? 1 : fit.Size) / SizesPerUnit;
}
// With an AutoSizeWidth of 20 and a tightness of 0.5, characters take 90% of their usual width.
float Typesetter::AdvanceOf(const Item& item, const Fit& fit) const {
  return item.Advance * SizeOf(item, fit) * (1 - fit.Tightness * _style.AutoSizeWidth / 100);
}

// Fills each line as far as it goes, then steps back to the best place passed on the way. `pen`
// counts spaces and `seen` stops at the last character that is not one, so spaces at the end of a
// line may reach beyond the width.
Typesetter::Flow Typesetter::Break(const Fit& fit, float width) const {
  struct Place {
    size_t Next = 0;  // the first character of the next line
    float Width = 0;
    bool IsInsideWord = false;
  };
  Flow flow{std::pmr::vector<Line>(&_memory)};
  size_t first = 0;
  float pen = 0, seen = 0;
  Place good, last;
  const auto endLine = [&](const Place& place) {
    flow.Lines.push_back({first, place.Next, place.Width});
    flow.Split += place.IsInsideWord;
    first = place.Next;
    pen = seen = 0;
    good = last = {};
  };
  for (size_t i = 0; i < _items.size(); ++i) {
    const Item& item = _items[i];
    if (IsLineEnd(item.Mark.Character)) {
      // The line end belongs to the line it closes. A text that ends with one gets a further,
      // empty line after the loop.
      endLine({i + 1, seen});
      continue;
    }
    pen += AdvanceOf(item, fit);
    if (!IsSpace(item.Mark.Character)) {
      // The first character of a line is accepted even if it is too wide. Without this the loop
      // would not move on.
      if (pen > width && i > first) {
        // A line that ends between phrases may be shorter, but not by much more than half.
        if (good.Width > 0.4f * width) {
          endLine(good);
        } else if (last.Next) {
          endLine(last);
        } else {
          // No place to break was passed, so the word is cut before the character that went too
          // far.
          endLine({i, seen});
          ++flow.Torn;
        }
        // Goes back to the first character of the new line, as the loop adds one. What lay between
        // the break and here is measured again.
        i = first - 1;
        continue;
      }
      seen = pen;
    }
    if (item.After != LineBreak::Never) last = {i + 1, seen, item.After == LineBreak::InsideWord};
    if (item.After == LineBreak::Good) good = last;
  }
  if (!_items.empty()) endLine({_items.size(), seen});
  return flow;
}

// In centred texts, lines of similar length look better than a full one above a single word.
Typesetter::Flow Typesetter::BreakEvenly(const Fit& fit, float width) const {
  // Narrows the width as long as the lines stay as many and no more words are cut. With words of
  // 4, 4 and 2, spaces of 1 and a width of 10, lines of 9 and 2 can become 4 and 7.
  Flow full = Break(fit, width);
  if (full.Lines.size() < 2 || full.Torn) return full;
  const float least = FindLargest(0, width, [&](float narrower) {
    const Flow flow = Break(fit, width - narrower);
    return flow.Lines.size() == full.Lines.size() && !flow.Torn && flow.Split <= full.Split;
  });
  return Break(fit, width - least);
}

// Heights are still relative to the baseline and Right holds the bare width; LayOut moves both
// into place. The largest character decides the height, and an empty line has none.
TextLine Typesetter::Measure(const Line& line, const Fit& fit) const {
  float size = 0;
  for (size_t i = line.First; i < line.End; ++i) size = std::max(size, SizeOf(_items[i], fit));
  TextLine measured;
  measured.First = int(line.First);
  measured.Count = int(line.End - line.First);
  measured.Right = line.Width;
  measured.Ascender = size * _ascender;
  measured.Descender = size * _descender;
  return measured;
}
// A share of the fitted size, not of the line's own: a spacing of 20, less 10 at full tightness,
// gives 0.3 units at size 30.
float Typesetter::Gap(const Line& after, const Fit& fit) const {
  const bool endsParagraph = after.End > 0 && IsLineEnd(_items[after.End - 1].Mark.Character);
  return (_style.LineSpacing - fit.Tightness * _style.AutoSizeLine + (endsParagraph ? _style.ParagraphSpacing : 0)) /
         100 * fit.Size / SizesPerUnit;
}

bool Typesetter::Fits(const Fit& fit, const Rect& room, bool keepsWords) const {
  const Flow flow = Break(fit, _style.Wraps ? room.Width : std::numeric_limits<float>::infinity());
  float height = 0;
  for (const Line& line : flow.Lines) {
    const TextLine measured = Measure(line, fit);
    height += measured.Ascender - measured.Descender + (&line == &flow.Lines.back() ? 0 : Gap(line, fit));
    // Still needed after breaking, for lines that do not wrap and for single characters wider than
    // the room.
    if (line.Width > room.Width) return false;
  }
  return !flow.Torn && !(keepsWords && flow.Split) && height <= room.Height;
}

// Looks for the size at full tightness, then loosens the text as far as it still fits. If nothing
// fits, the result is the smallest size at full tightness, and the text sticks out.
Typesetter::Fit Typesetter::ChooseFit(const Rect& room) const {
  if (!_style.AutoSize || room.Width <= 0) return {_style.Size};
  const auto findSize = [&](float least, float most, bool keepsWords) {
    return FindLargest(least, most, [&](float tried) { return Fits({tried, 1}, room, keepsWords); });
  };
  float size = findSize(_style.AutoSizeMin, std::max(_style.AutoSizeMin, _style.AutoSizeMax), false);
  // Whole words are worth a smaller text, though not a much smaller one.
  constexpr float worthIt = 0.75f;
  // If 40 fits with cut words, whole words are accepted from 30 upwards.
  const float least = std::max(_style.AutoSizeMin, worthIt * size);
  const bool keepsWords = Fits({least, 1}, room, true);
  if (keepsWords) size = findSize(least, size, true);
  const float ease = FindLargest(0, 1, [&](float tried) { return Fits({size, 1 - tried}, room, keepsWords); });
  return {size, 1 - ease};
}

TextCharacter Typesetter::Place(const Item& item, const TextLine& line, float pen, const Fit& fit) const {
  TextCharacter character;
  character.Character = item.Mark.Character;
  character.Mark = item.Mark;
  character.Shape = item.Shape;
  character.Origin = pen;
  character.Advance = pen + AdvanceOf(item, fit);
  const float size = SizeOf(item, fit);
  character.Scale = Vec2(size * (1 - fit.Tightness * _style.AutoSizeWidth / 100), size);
  character.Baseline = line.Baseline;
  character.Ascender = line.Baseline + size * _ascender;
  character.Descender = line.Baseline + size * _descender;
  Vec2 low(0), high(0);
  if (const InlineSprite* sprite = item.Mark.Sprite) {
    // Centres the sprite between ascender and descender: with 0.9 and -0.3, a height of 1 reaches
    // from -0.2 to 0.8.
    const float middle = (_ascender + _descender) / 2;
    low = {SpriteGap, middle - sprite->Height / 2};
    high = {SpriteGap + WidthOf(*sprite), middle + sprite->Height / 2};
  } else if (item.Shape) {
    low = item.Shape->Low;
    high = item.Shape->High;
  } else if (!IsSpace(item.Mark.Character) && !IsLineEnd(item.Mark.Character)) {
    low = {0.05f, 0};
    high = {0.45f, 0.7f};
  }
  // Spaces, line ends and shapes without extent take up room but do not count towards the ink.
  character.IsVisible = low != high;
  character.BottomLeft = Vec2(pen, line.Baseline) + low * character.Scale;
  character.TopRight = Vec2(pen, line.Baseline) + high * character.Scale;
  return character;
}

TextLayout Typesetter::LayOut(const Rect& room) const {
  TextLayout layout;
  LayOut(room, layout);
  return layout;
}
void Typesetter::LayOut(const Rect& room, TextLayout& layout) const {
  const Fit fit = ChooseFit(room);
  const bool isCentred = int(_style.Alignment) & 2, isRight = int(_style.Alignment) & 4;
  const bool isAtTop = int(_style.Alignment) & 256, isAtBottom = int(_style.Alignment) & 1024;
  const bool runsOn = !_style.Wraps || room.Width <= 0;
  const Flow flow = runsOn      ? Break(fit, std::numeric_limits<float>::infinity())
                    : isCentred ? BreakEvenly(fit, room.Width)
                                : Break(fit, room.Width);
  layout.Characters.clear();
  layout.Lines.clear();
  layout.Size = fit.Size;
  float height = 0;
  for (const Line& line : flow.Lines) {
    TextLine& measured = layout.Lines.emplace_back(Measure(line, fit));
    // Lines hang below zero until the whole height is known. With an ascender of 2.7, a descender
    // of -0.6 and a gap of 0.3, the baselines are -2.7 and -6.3.
    measured.Baseline = -height - measured.Ascender;
    height -= measured.Descender - measured.Ascender;
    if (&line != &flow.Lines.back()) height += Gap(line, fit);
  }
  const float top = isAtTop ? room.Top() : isAtBottom ? room.Y + height : room.Centre().y + height / 2;

  layout.Characters.reserve(_items.size());
  // Inverted bounds, which the first line or visible character replaces. If they stay inverted,
  // toRect gives an empty rectangle.
  Vec2 low(std::numeric_limits<float>::max()), high(-low), inkLow = low, inkHigh = high;
  for (TextLine& line : layout.Lines) {
    // Right is still the width here, so this must come before Left is added to it. The result is
    // negative for a line that is too wide, which then sticks out on the left if aligned right, or
    // on both sides if centred.
    const float free = room.Width - line.Right;
    line.Left = room.X + (isRight ? free : isCentred ? free / 2 : 0);
    line.Right += line.Left;
    line.Baseline += top;
    line.Ascender += line.Baseline;
    line.Descender += line.Baseline;
    low = glm::min(low, Vec2(line.Left, line.Descender));
    high = glm::max(high, Vec2(line.Right, line.Ascender));
    float pen = line.Left;
    for (int i = line.First; i < line.First + line.Count; ++i) {
      TextCharacter& character = layout.Characters.emplace_back(Place(_items[size_t(i)], line, pen, fit));
      character.Line = int(&line - layout.Lines.data());
      pen = character.Advance;
      if (!character.IsVisible) continue;
      inkLow = glm::min(inkLow, character.BottomLeft);
      inkHigh = glm::max(inkHigh, character.TopRight);
    }
  }
  const auto toRect = [](Vec2 low, Vec2 high) {
    return low.x > high.x ? Rect() : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
  };
  layout.Area = toRect(low, high);
  layout.Ink = toRect(inkLow, inkHigh);
}
}  // namespace engine
