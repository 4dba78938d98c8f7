/*
 * Makes a label from a template, with the fonts of the content folders, and checks what causes a
 * new layout, what survives without one and what can be measured without showing it. Version tells
 * whether the shape has changed. Layout and Meshes describe the same text, and CornerOf joins them
 * by looking up a character's mesh and first vertex.
 */
#include "engine/text/TextRenderer.h"

#include <gmock/gmock.h>

#include "engine/drawing/Texture.h"
#include "engine/scene/RectFrame.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
class TextRendererTest : public testing::Test {
 protected:
  World Game{{{"Protoforms/Label.json", R"({"name": "Label", "size": [4, 2],
                "components": {"TextRenderer": {"Text": "Play on", "Style": {"Size": 5}}}})"},
              {"Fonts/Odd.json", R"({"Shader": "Text", "Font": "Fonts/Nowhere"})"}},
             {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  // Must stay below Game: members are initialised in the order of their declaration, and the
  // template is found in that world.
  TextRenderer& Label = Instantiate<TextRenderer>("Label");

  // The lower left corner of a character on the screen.
  FlatCorner CornerOf(size_t index) {
    const auto& meshes = Label.Meshes();
    const TextCharacter& character = Label.Layout().Characters.at(index);
    return meshes.at(size_t(character.Mesh)).Corners.at(size_t(character.FirstVertex));
  }
};

TEST_F(TextRendererTest, NoticesEveryChangeOfItsShape) {
  const auto changes = [this](const auto& change) {
    const unsigned before = Label.Version();
    change();
    return Label.Version() != before;
  };
  EXPECT_FALSE(changes([this] { Game.Run(0.1); }));
  EXPECT_FALSE(changes([this] { Label.SetText("Play on"); }));
  EXPECT_FALSE(changes([this] { Label.SetAlpha(0.5f); }));
  EXPECT_FALSE(changes([this] { Label.OwnMaterial(); })) << "the same font";
  EXPECT_TRUE(changes([this] { Label.SetText("Give up"); }));
  EXPECT_TRUE(changes([this] { Label.SetStyle({.Size = 6}); }));
  EXPECT_TRUE(changes([this] { Label.Object().Get<RectFrame>()->SetSize({1.5f, 2}); }));
  // At size 6 "Give up" is wider than 1.5, so it breaks at the space.
  EXPECT_EQ(Label.Layout().Lines.size(), 2u);
}

TEST_F(TextRendererTest, KeepsWhatTheGameDoesToItsCharacters) {
  const float home = CornerOf(0).Position.y;
  const TextCharacter first = Label.Layout().Characters[0];
  Label.EditMeshes()[size_t(first.Mesh)].Corners[size_t(first.FirstVertex)].Position.y += 7;
  Game.Run(0.1);
  // Colours go into the meshes as they are, for a new layout here would undo the lifted corner.
  // Alpha 0.5 becomes 128 of 255.
  Label.SetColour({1, 0, 0, 0.5f});
  EXPECT_FLOAT_EQ(CornerOf(0).Position.y, home + 7);
  EXPECT_THAT(CornerOf(0).Colour, testing::ElementsAre(255, 0, 0, 128));
  EXPECT_NEAR(Label.LocalBounds().Max.y, home + 7, 0.01) << "or it would not be drawn there";
  Label.ForceLayout();
  EXPECT_FLOAT_EQ(CornerOf(0).Position.y, home);
  EXPECT_LT(Label.LocalBounds().Max.y, 1);
}

TEST_F(TextRendererTest, IsReadableWithoutItsFont) {
  Game.ExpectError("Fonts/Nowhere");
  const float width = Label.Layout().Area.Width;
  Label.SetSharedMaterial(Resources::Instance().Load<Material>("Fonts/Odd"));
  EXPECT_EQ(Label.Layout().Area.Width, width);
}

TEST(TextWithoutAnyFont, IsSeenAsBlocks) {
  // Not the fixture, whose world brings the content folders with the fonts.
  World world;
  auto& text = SceneObject::Create("Label").Add<TextRenderer>();
  text.SetText("A b");
  ASSERT_EQ(text.Meshes().size(), 1u);
  EXPECT_EQ(text.Meshes()[0].Page, Texture::Placeholder());
  // Four corners each for A and b; the space has none.
  EXPECT_EQ(text.Meshes()[0].Corners.size(), 8u);
}

TEST_F(TextRendererTest, BlendsItsGradientOverEachLine) {
  Label.SetText("HH");
  Label.SetHasGradient(true);
  Label.SetGradient(
      {.TopLeft = {1, 1, 1, 1}, .TopRight = {1, 1, 1, 1}, .BottomLeft = {0, 0, 0, 1}, .BottomRight = {1, 0, 0, 1}});
  EXPECT_EQ(CornerOf(0).Colour[0], 0);
  // The second H begins a little before the middle of the line, so its lower left corner has
  // nearly half the red of the right end. A gradient over single characters would give 0 here.
  EXPECT_NEAR(CornerOf(1).Colour[0], 120, 20);
  EXPECT_EQ(CornerOf(1).Colour[1], 0);
}

TEST_F(TextRendererTest, MeasuresWithoutShowing) {
  const float width = Label.Layout().Area.Width;
  EXPECT_NEAR(Label.LayoutOf("Play onPlay on").Area.Width, 2 * width, 0.02);
  EXPECT_EQ(Label.Text(), "Play on");
  Label.Object().Get<RectFrame>()->SetSize({width * 0.7f, 2});
  EXPECT_LT(Label.Layout().Area.Width, width);
  EXPECT_NEAR(Label.PreferredSize().x, width, 1e-4);
  // One line at size 5 is 0.6 high, so the preferred size ignores the break that the narrow frame
  // forces.
  EXPECT_NEAR(Label.PreferredSize().y, 0.6, 1e-4);
}
}  // namespace
