/*
 * Sets short texts and checks their widths, line breaks, automatic sizes, alignment and fonts, and
 * at the end the reading of markup. Most tests go through Set, which lays a text out in a room,
 * and then look at the layout directly or reduce it with Width or Lines. The markup test calls
 * ReadMarkup without any layout and compares its characters through Describe.
 */
#include "engine/text/Typesetter.h"

#include <gmock/gmock.h>

#include "engine/core/Unicode.h"
#include "engine/text/Fonts.h"
#include "tests/support/World.h"

using namespace engine;
using testing::FloatNear;

namespace {
class TypesetterTest : public testing::Test {
 protected:
  TextLayout Set(std::string_view text, Vec2 room = {0, 0}, TextStyle style = {.Size = 10}) {
    // The room is centred on the origin: {10, 8} reaches from -5 to 5 and from -4 to 4. Zero sets
    // no limit, so Width measures the text unbroken.
    return Typesetter(text, style, Dosis.get()).LayOut({-room.x / 2, -room.y / 2, room.x, room.y});
  }
  float Width(std::string_view text, TextStyle style = {.Size = 10}) { return Set(text, {0, 0}, style).Area.Width; }
  // The lines as a reader sees them, divided by bars.
  std::string Lines(const TextLayout& layout) {
    std::u32string all;
    for (const TextLine& line : layout.Lines) {
      // An empty line shows as two bars in a row.
      if (line.First > 0) all += U'|';
      for (int i = line.First; i < line.First + line.Count; ++i)
        if (layout.Characters[size_t(i)].Character != '\n') all += layout.Characters[size_t(i)].Character;
    }
    return ToText(all);
  }

  World Game{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  // Needs the content folders of the world above, so it must stay below it.
  std::shared_ptr<Font> Dosis = Resources::Instance().Load<Font>("Fonts/Dosis");
};

TEST_F(TypesetterTest, MeasuresWithTheFont) {
  EXPECT_NEAR(Width("H"), 0.619, 1e-4) << "size 10 is one unit";
  EXPECT_NEAR(Width("HH"), 2 * Width("H"), 1e-4);
  EXPECT_LT(Width("AV"), Width("A") + Width("V")) << "kerning";
  EXPECT_NEAR(Width("AV", {.Size = 10, .Kerning = false}), Width("A") + Width("V"), 1e-4);
  EXPECT_NEAR(Width("Level 24", {.Size = 3.3f}), 0.33f * Width("Level 24"), 1e-4) << "no pixel counts";
  // Spacing counts in hundredths of the size: three characters by 0.1 and one space by 0.5 make
  // 0.8.
  EXPECT_NEAR(Width("a b", {.Size = 10, .CharacterSpacing = 10, .WordSpacing = 50}), Width("a b") + 0.8, 1e-4);
  EXPECT_NEAR(Set("Hg").Area.Height, 1.2, 1e-4);
  EXPECT_EQ(Set("").Lines.size(), 0u);
}

TEST_F(TypesetterTest, BreaksLinesWhereReadersDo) {
  struct Case {
    const char* Text;
    float Width;
    const char* Lines;
  };
  const TextStyle left{.Size = 10, .Alignment = TextAlignment::Left};
  // A space stays at the end of its line, and the French one before "!" is no place to break. A
  // word wider than the room is cut between letters. A hyphen allows a break after it in
  // Super-Ball but not between the digits of 10-20. Japanese breaks without spaces yet keeps 100
  // whole, and Korean breaks at its spaces.
  for (const Case& c : {
           Case{"Take out the last three things", 7, "Take out the last |three things"},
           Case{"one<br>two\n\nthree", 9, "one|two||three"},
           Case{"Oui ! Voilà", 2.2f, "Oui ! |Voilà"},
           Case{"Donaudampfschiff", 4.4f, "Donauda|mpfschiff"},
           Case{"Super-Ball 10-20", 3.5f, "Super-|Ball |10-20"},
           Case{"「ゲーム」をつづけますか？", 7, "「ゲーム」を|つづけますか？"},
           Case{"コインを100枚あつめよう。", 9, "コインを|100枚あつめよう。"},
           Case{"친구에게 하트를 보내세요!", 5, "친구에게 |하트를 |보내세요!"},
       })
    EXPECT_EQ(Lines(Set(c.Text, {c.Width, 9}, left)), c.Lines) << c.Text;

  EXPECT_EQ(Lines(Set("Take out the last three things", {11, 9}, left)), "Take out the last three |things");
  EXPECT_EQ(Lines(Set("Take out the last three things", {11, 9})), "Take out the |last three things")
      << "centred lines are of like length";
}

TEST_F(TypesetterTest, FindsTheLargestSizeThatFits) {
  struct Case {
    const char* Text;
    Vec2 Room;
    bool Wraps;
    float Size;
  };
  // The width at size 1: a room of 6 * width holds the word at size 6 and no larger.
  const float width = Width("Fortfahren") / 10;
  // The sizes stay within 3 and 8: a width for 10 gives 8, a width for 1 gives 3. Wrapping does
  // not cut a single word to make it larger, but two words may take two lines at size 6. A line is
  // 0.12 high for each step of size, so a height of 0.6 gives 5. Without a room the plain size 5
  // stands.
  for (const Case& c :
       {Case{"Fortfahren", {10 * width, 2}, false, 8}, Case{"Fortfahren", {6 * width, 2}, false, 6},
        Case{"Fortfahren", {6 * width, 2}, true, 6}, Case{"Fortfahren", {width, 2}, false, 3},
        Case{"Fortfahren", {10 * width, 0.6f}, false, 5}, Case{"Fortfahren Fortfahren", {6 * width, 3}, true, 6},
        Case{"Fortfahren <size=3>x</size>", {0, 0}, true, 5}}) {
    const TextStyle style{.Size = 5, .AutoSize = true, .AutoSizeMin = 3, .AutoSizeMax = 8, .Wraps = c.Wraps};
    const TextLayout layout = Set(c.Text, c.Room, style);
    EXPECT_THAT(layout.Size, FloatNear(c.Size, 0.02f)) << c.Text << " in " << c.Room.x << " x " << c.Room.y;
  }
  const TextStyle narrow{
      .Size = 5, .AutoSize = true, .AutoSizeMin = 3, .AutoSizeMax = 8, .AutoSizeWidth = 25, .Wraps = false};
  // The characters may lose up to 25 percent of their width: at size 8 the word needs 8 * width,
  // and 6 * width is just 25 percent less.
  EXPECT_THAT(Set("Fortfahren", {6 * width, 2}, narrow).Size, FloatNear(8, 0.02f)) << "characters give way first";

  // Japanese can break inside a word, so breaking and shrinking compete. A word is kept whole if a
  // small step down is enough, and broken if it would take much more.
  const TextStyle japanese{.Size = 10, .AutoSize = true, .AutoSizeMin = 5, .AutoSizeMax = 10};
  EXPECT_EQ(Lines(Set("クリアするとゲット", {5.5f, 3}, japanese)), "クリアすると|ゲット") << "a little smaller";
  EXPECT_EQ(Lines(Set("あつめようね", {3.5f, 3}, japanese)), "あつめ|ようね") << "half the size would be too small";
}

TEST_F(TypesetterTest, StandsWhereItIsAligned) {
  for (const auto& [alignment, x, y] :
       {std::tuple(TextAlignment::TopLeft, -5, 4), std::tuple(TextAlignment::Top, 0, 4),
        std::tuple(TextAlignment::Right, 5, 0), std::tuple(TextAlignment::Centre, 0, 0),
        std::tuple(TextAlignment::BottomRight, 5, -4), std::tuple(TextAlignment(1025), -5, -4)}) {
    const Rect area = Set("Hi", {10, 8}, {.Size = 10, .Alignment = alignment}).Area;
    // Picks the edge of the text that must touch the given point: the left one for a negative x,
    // the right one for a positive x, the middle for 0. Height works alike, with y growing
    // upwards.
    const float share = x < 0 ? 0 : x > 0 ? 1 : 0.5f, height = y < 0 ? 0 : y > 0 ? 1 : 0.5f;
    EXPECT_NEAR(area.X + area.Width * share, x, 1e-4) << int(alignment);
    EXPECT_NEAR(area.Y + area.Height * height, y, 1e-4) << int(alignment);
  }
  const TextCharacter capital = Set("H", {10, 8}).Characters.at(0);
  EXPECT_NEAR(capital.BottomLeft.y + capital.TopRight.y, 0, 0.01) << "capitals stand in the middle";
}

TEST_F(TypesetterTest, EachCharacterHasItsFont) {
  std::string fonts;
  for (const TextCharacter& c : Set("aĞ漢あ한₽\xF0\x9F\xA6\x86").Characters) {
    ASSERT_TRUE(c.Shape);
    const Font* owner = c.Shape->Owner;
    // Compares pointers, which works because loading a path again gives the same font. The first
    // letters of the names differ, so one letter tells the font.
    for (const char* name : {"Dosis", "Motoya", "Nanum", "Quicksand"})
      if (owner == Resources::Instance().Load<Font>(std::string("Fonts/") + name).get()) fonts += name[0];
  }
  EXPECT_EQ(fonts, "DDMMNQM") << "the last one is drawn as an empty box";
}

TEST_F(TypesetterTest, AsksTheFontsOfTheDeviceLast) {
  EXPECT_FALSE(Font::FindInstalled("Dosis", "Gothic"));
  const auto own = Font::FindInstalled("Dosis", "ExtraBold");
  ASSERT_TRUE(own);
  EXPECT_TRUE(Font::FindInstalled("Dosis", ""));
  const auto korean = Resources::Instance().Load<Font>("Fonts/Nanum");
  const auto ownerOf = [&](const char* text) {
    return Typesetter(text, {}, korean.get()).LayOut({}).Characters.at(0).Shape->Owner;
  };
  EXPECT_EQ(ownerOf("Ğ"), korean.get()) << "an empty box";
  // A fallback is asked just for what the font lacks: Ğ moves to it, G stays.
  Fonts::Instance().Fallbacks.push_back(own);
  EXPECT_EQ(ownerOf("Ğ"), own.get());
  EXPECT_EQ(ownerOf("G"), korean.get());
}

// "a80%" for a size, "a*" for bold, "a/" for italic, "a#" for a colour of its own.
std::string Describe(const std::pmr::vector<MarkedCharacter>& characters) {
  std::string all;
  for (const MarkedCharacter& c : characters) {
    all += c.Sprite ? "[" + c.Sprite->Name + "]" : c.Character == '\n' ? "|" : ToText({&c.Character, 1});
    // A size of its own is written as it is, such as 4.5, and a relative one as a percentage, so
    // 0.8 becomes 80%. The relative size 1 is the normal case and is left out.
    if (c.HasOwnSize || c.Size != 1)
      all += fmt::format("{:g}{}", c.HasOwnSize ? c.Size : c.Size * 100, c.HasOwnSize ? "" : "%");
    all += (c.Bold ? "*" : "") + std::string(c.Italic ? "/" : "") + (c.Paint ? "#" : "");
  }
  return all;
}

TEST_F(TypesetterTest, ReadsMarkup) {
  const InlineSprites& sprites = Fonts::Instance().Sprites();
  // Marks follow each character, spaces included. Sizes nest but do not multiply: 20% inside 50%
  // is 20%, and its end tag brings back 50%. Bold and italic may overlap without nesting. A tab
  // becomes a space, and a byte that is not UTF-8 becomes the replacement character. One literal
  // is divided before its b, which would otherwise be read as another digit of the hexadecimal
  // escape.
  for (const auto& [text, expected] : {
           std::pair("1<size=80%>x</size>2", "1x80%2"),
           std::pair("1<size=4.5>:</size>2", "1:4.52"),
           std::pair("<sprite name=\"coin\"><size=95%> 9", "[coin] 95%995%"),
           std::pair("<size=50%>a<size=20%>b</size>c</size>d", "a50%b20%c50%d"),
           std::pair("a<b>b<i>c</b>d</i><br>e", "ab*c*/d/|e"),
           std::pair("<color=#FF0000>a</color>b", "a#b"),
           std::pair("a\xEF\xB8\x8F\xE2\x80\x8B"
                     "b\t",
                     "ab "),
           // All else is text.
           std::pair("</size><size=x><size=-1%><size=nan>", "</size><size=x><size=-1%><size=nan>"),
           std::pair("<sprite name=\"sword\"><color=red>", "<sprite name=\"sword\"><color=red>"),
           std::pair("1 < 2 <b", "1 < 2 <b"),
           std::pair("<<b>a", "<a*"),
           std::pair("<link=\"x\">a</link>", "<link=\"x\">a</link>"),
           std::pair("a\xFF", "a\xEF\xBF\xBD"),
       })
    EXPECT_EQ(Describe(ReadMarkup(text, true, sprites)), expected) << text;
  EXPECT_EQ(Describe(ReadMarkup("<b>hi</b>", false, sprites)), "<b>hi</b>") << "as a player typed it";
}
}  // namespace
