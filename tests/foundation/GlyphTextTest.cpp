/*
 * Checks the text helpers against text that is really laid out: fitting to a width, the height of
 * a column, and links written as tags. A fresh world with one small text template serves each
 * test. Most expected sizes are read from the computed layout and not written as fixed numbers, so
 * they follow the font. For links the path goes from the tagged source to the shown text with
 * character ranges, and from there to button objects.
 */
#include <gmock/gmock.h>

#include "engine/physics/Collider.h"
#include "engine/scene/RectFrame.h"
#include "engine/scene/Template.h"
#include "foundation/texts/GlyphTextUtils.h"
#include "tests/support/World.h"
#include "ui/interactables/GlyphTextHyperlinkUtils.h"

namespace game {
namespace {
using Links = GlyphTextHyperlinkUtils;

class GlyphTexts : public testing::Test {
 protected:
  World world{{{"Protoforms/Law.json", R"({"name": "Law", "size": [6, 4], "components": {"TextRenderer": {}}})"}},
              {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  TextRenderer& law = Instantiate<TextRenderer>("Law");
};

TEST_F(GlyphTexts, AreCutToTheirWidth) {
  // The width is that of the wanted result plus 0.01 for rounding. "Water" has to lose two letters
  // to make room for the dot, while "Wat" fits whole and gets none.
  law.Object().Get<RectFrame>()->SetSize({law.LayoutOf("Wat.").Area.Width + 0.01f, 1});
  GlyphTextUtils::FitTextToWidth(law, "Water");
  EXPECT_EQ(law.Text(), "Wat.");
  GlyphTextUtils::FitTextToWidth(law, "Wat");
  EXPECT_EQ(law.Text(), "Wat");
  // Hardly any room at all: no letter fits and the dot alone stays. Ö takes two bytes in UTF-8,
  // and neither may be left behind.
  law.Object().Get<RectFrame>()->SetSize({0.01f, 1});
  GlyphTextUtils::FitTextToWidth(law, "Öl");
  EXPECT_EQ(law.Text(), ".");
}

TEST_F(GlyphTexts, FormAColumn) {
  auto& next = Instantiate<TextRenderer>("Law");
  law.SetText("H");
  next.SetText("H");
  next.Object().SetLocalPosition({3, -5, 0});
  // The texts stand 5 apart vertically, and one ink height is added for the letter itself. The
  // sideways shift of 3 must not count.
  EXPECT_NEAR(GlyphTextUtils::GetTotalHeight({&law, &next}), 5 + law.Layout().Ink.Height, 1e-4);
}

TEST_F(GlyphTexts, CarryLinks) {
  struct Row {
    const char *Text, *Shown;
    std::vector<std::pair<std::string, std::string>> Links;  // the words under the button, and where it leads
  };
  // Tag names match in any case and with spaces around the equals sign, and other tags such as b
  // stay in the text. An empty address or a missing end tag leaves the source as it was.
  const Row rows[] = {
      {R"(Read our <tarvo-link="a">Terms</tarvo-link> and <TARVO-LINK = "b">Privacy Policy</Tarvo-Link>.)",
       "Read our Terms and Privacy Policy.",
       {{"Terms", "a"}, {"Privacy Policy", "b"}}},
      {R"(<b>So</b><tarvo-link="a"> <b>it</b> is </tarvo-link>ş)", "<b>So</b> <b>it</b> is ş", {{"it is", "a"}}},
      {R"(<tarvo-link="">x</tarvo-link><tarvo-link="a">y)", R"(<tarvo-link="">x</tarvo-link><tarvo-link="a">y)", {}}};
  for (const auto& [text, shown, links] : rows) {
    const auto found = Links::ParseCustomLinks(text);
    EXPECT_EQ(found.Text, shown);
    law.SetText(found.Text);
    ASSERT_EQ(found.Links.size(), links.size());
    for (size_t i = 0; i < links.size(); ++i) {
      std::string words;
      // The range counts laid-out characters, without tags. In "So it is ş" the link starts at 3
      // and is 5 long, because the spaces at its ends are trimmed off.
      for (int c = 0; c < found.Links[i].Length; ++c)
        words += char(law.Layout().Characters.at(size_t(found.Links[i].StartIndex + c)).Character);
      EXPECT_EQ(std::pair(words, found.Links[i].Url), links[i]);
    }
  }
}

TEST_F(GlyphTexts, HaveAButtonOnEachLineOfALink) {
  law.SetText(R"(Read <tarvo-link="https://law.example">all of these very long words</tarvo-link> now)");
  SceneObject& buttons = SceneObject::Create("buttons");
  Links::ParseAndCreateLinkButtons(law, buttons);
  // The text must wrap, or the checks below would say nothing about links over several lines.
  ASSERT_GT(law.Layout().Lines.size(), 1u);
  // "Read" and "now" share their lines with words of the link, so the number of buttons equals the
  // number of lines. A mismatch stops here, before the loop indexes the lines.
  ASSERT_EQ(buttons.Children().size(), law.Layout().Lines.size());
  for (size_t line = 0; line < buttons.Children().size(); ++line) {
    const SceneObject& button = buttons.Child(line);
    const float middle = button.LocalPosition().y, width = button.Get<BoxCollider>()->Size().x;
    EXPECT_LT(middle, law.Layout().Lines[line].Ascender);
    EXPECT_GT(middle, law.Layout().Lines[line].Descender);
    EXPECT_LE(width, law.Layout().Lines[line].Right - law.Layout().Lines[line].Left + 0.01f);
  }
}
}  // namespace
}  // namespace game
