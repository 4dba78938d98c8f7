/*
 * Checks the effects that change a text after its layout: bending along a curve, shaping by
 * handles, typing and counting. The fixture writes a Protoform file for each effect, instantiates
 * it and keeps its TextRenderer in Text. The tests let frames pass, and then compare the corners
 * and colours in the drawn meshes with the untouched layout.
 */
#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "foundation/texteffects/IncrementalTextAnimation.h"
#include "foundation/texteffects/PerspectiveText.h"
#include "foundation/texteffects/TeleTypeTextAnimation.h"
#include "foundation/texteffects/TextBend.h"
#include "foundation/texteffects/TextCurve.h"
#include "tests/support/World.h"

namespace game {
namespace {
class TextEffects : public testing::Test {
 protected:
  // A text of 6 by 2 units with one more component.
  template <class T>
  T& Make(const std::string& text, const std::string& fields) {
    // The number gives each call a file of its own, so a second effect in a test doesn't overwrite
    // the first one's file.
    std::string name = "Label" + std::to_string(++_made);
    WriteFile(world.Folder() / "content/Protoforms" / (name + ".json"),
              R"({"name": "Label", "size": [6, 2], "components": {"TextRenderer": {"Text": ")" + text + R"("}, )" +
                  fields + "}}");
    T& effect = Instantiate<T>(name);
    Text = effect.Object().template Get<TextRenderer>();
    return effect;
  }

  // How far a drawn character is lifted, and how steep it stands.
  std::pair<float, float> LiftOf(size_t index) {
    // The mean height of the opposite corners 0 and 2 is the middle of the drawn character,
    // whatever its tilt. Taking away the middle of its layout box leaves the lift. The steepness
    // is the slope of the edge from corner 0 to corner 3.
    const TextCharacter& character = Text->Layout().Characters.at(index);
    const FlatCorner* corners = CornersOf(Text->EditMeshes(), character);
    const Vec3 left = corners[0].Position, right = corners[3].Position, top = corners[2].Position;
    return {(left.y + top.y - character.BottomLeft.y - character.TopRight.y) / 2,
            (right.y - left.y) / (right.x - left.x)};
  }
  std::string Shown() {
    // A space is not visible and so never appears here: "Play on" is told as "Playon".
    std::string shown;
    for (const TextCharacter& c : Text->Layout().Characters)
      if (c.IsVisible && CornersOf(Text->EditMeshes(), c)->Colour[3] > 0) shown += char(c.Character);
    return shown;
  }

  World world{{}, {.Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  TextRenderer* Text = nullptr;

 private:
  int _made = 0;
};

TEST_F(TextEffects, BendATextAndKeepItBent) {
  // The curve peaks at 0.5 with the value 1, so the middle character rises by 1 and the two ends
  // lean equally steeply in opposite directions.
  auto& curve = Make<TextCurve>("HHHHH", R"("TextCurve": {"VertexCurve": [[0, 0], [0.5, 1], [1, 0]]})");
  for (const char* text : {"HHHHH", "HHH"}) {
    // A new text is laid out flat, so the effect has to bend it once more without being asked.
    Text->SetText(text);
    world.Frame();
    const size_t last = Text->Text().size() - 1;
    EXPECT_NEAR(LiftOf(last / 2).first, 1, 0.01) << text;
    EXPECT_GT(LiftOf(0).second, 0.1f);
    EXPECT_NEAR(LiftOf(last).second, -LiftOf(0).second, 0.01);
  }
  curve.SetCurveScale(0);
  world.Frame();
  EXPECT_NEAR(LiftOf(1).first, 0, 0.01);
}

TEST_F(TextEffects, TypeOneCharacterAfterAnother) {
  auto& typing = Make<TeleTypeTextAnimation>("Play on", R"("TeleTypeTextAnimation": {})");
  world.Frame();
  EXPECT_EQ(Shown(), "");
  typing.Start(typing.Animate());
  // Start shows the first character at once, before a frame passes. The space takes its turn in
  // the eighth frame, which is why "Play" comes three times at the end.
  std::string steps = Shown();
  for (int frame = 0; frame < 8; ++frame) {
    world.Frame();
    steps += " " + Shown();
  }
  EXPECT_EQ(steps, "P P Pl Pl Pla Pla Play Play Play") << "two frames for each, also for the space";
  world.Run(0.5);
  EXPECT_EQ(Shown(), "Playon");
  EXPECT_NEAR(LiftOf(0).first, 0, 0.01) << "and as large as it was laid out";
}

TEST_F(TextEffects, GiveATextTheShapeOfItsHandles) {
  // The object stands at x = 5, so the effect must take its handles relative to the text. Their
  // places are the corners of the 6 by 2 box and the middles of its sides.
  WriteFile(world.Folder() / "content/Protoforms/Shaped.json", R"({"name": "Shaped", "at": [5, 0, 0], "size": [6, 2],
    "components": {"TextRenderer": {"Text": "HHHHH"}, "PerspectiveText": {"TextComponent": "", "TopLeft": "a",
      "TopRight": "b", "BottomRight": "c", "BottomLeft": "d", "MiddleLeft": "e", "MiddleRight": "f"}},
    "children": [{"name": "a", "at": [-3, 1, 0]}, {"name": "b", "at": [3, 1, 0]}, {"name": "c", "at": [3, -1, 0]},
                 {"name": "d", "at": [-3, -1, 0]}, {"name": "e", "at": [-3, 0, 0]}, {"name": "f", "at": [3, 0, 0]}]})");
  auto& shape = Instantiate<PerspectiveText>("Shaped");
  Text = shape.Object().Get<TextRenderer>();
  world.Frame();
  EXPECT_TRUE(shape.IsUpdating());
  EXPECT_NEAR(LiftOf(0).first, 0, 0.01) << "the handles stand at the corners";
  // A second frame without a moved handle ends the updating. Moving handles afterwards must wake
  // it again.
  world.Frame();
  EXPECT_FALSE(shape.IsUpdating());
  for (const char* left : {"a", "d", "e"}) {
    SceneObject& handle = *shape.Object().Find(left);
    handle.SetLocalPosition(handle.LocalPosition() + Vec3(0, 1, 0));
  }
  world.Frame();
  EXPECT_NEAR(LiftOf(2).first, 0.5f, 0.01) << "halfway between the lifted side and the other";
}

TEST_F(TextEffects, CountToANumber) {
  auto& count = Make<IncrementalTextAnimation>("", R"("IncrementalTextAnimation": {"Text": ""})");
  count.Initialize(0, "{0} coins");
  std::string told;
  count.PlayTextAnimation(1000, {&count, [&] { told += "never"; }});
  world.Run(0.3);
  // Reads the leading digits and stops at the space before "coins".
  const int shown = std::stoi(Text->Text());
  EXPECT_TRUE(shown > 200 && shown < 600) << shown;
  // A new animation replaces the running one: it starts from the number now shown, and the
  // callback of the first is never called.
  count.PlayTextAnimation(0, {&count, [&] { told += "done"; }});
  world.Frame();
  EXPECT_EQ(std::stoi(Text->Text()), shown);
  world.Run(1);
  EXPECT_EQ(Text->Text(), "0 coins");
  EXPECT_EQ(told, "done");
  // The callback itself calls Initialize, so the animation must not write its own last number, 9,
  // after calling it.
  count.PlayTextAnimation(9, {&count, [&] { count.Initialize(5, "{0} lives"); }});
  world.Run(1);
  EXPECT_EQ(Text->Text(), "5 lives") << "whoever hears of the end may begin anew";
  EXPECT_NEAR(count.Object().LocalScale().x, 1, 1e-4);
}
}  // namespace
}  // namespace game
