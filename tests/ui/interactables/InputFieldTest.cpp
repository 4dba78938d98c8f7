#include "ui/interactables/InputField.h"

#include <gmock/gmock.h>

#include "engine/device/Keyboard.h"
#include "engine/text/TextRenderer.h"
#include "system/CameraService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using enum Keyboard::EditKey;
using testing::ElementsAre, testing::IsEmpty;

struct InputFieldTest : testing::Test {
  static InputField& Make(float height) {
    auto& field = Instantiate<InputField>("Kit/InputField", &CameraService::Instance().Container());
    field.Object().SetLocalPosition({0, height, 10});
    return field;
  }
  static std::string Shown(const InputField& field) { return field.Object().Find("Text")->Get<TextRenderer>()->Text(); }

  HeadlessGame Game{{.Level = 2}};
  Keyboard& Keys = Keyboard::Instance();
};

TEST_F(InputFieldTest, TakesWhatIsTyped) {
  InputField& name = Make(2);
  Game.Tap(name.Object());
  Keys.Type("Ada\nL");
  EXPECT_EQ(name.Text(), "AdaL") << "on one line";
  Keys.Press(Left);
  Keys.Press(Erase);
  Keys.Type("é ");
  EXPECT_EQ(name.Text(), "Adé L");
  EXPECT_FALSE(name.Object().Find("Hint")->IsActive());

  // Some characters need several keys. Until they are complete, they are shown in their place, but are no part of the
  // text.
  Keys.Compose("に");
  EXPECT_EQ(Shown(name), "Adé にL");
  EXPECT_EQ(name.Text(), "Adé L");
  Keys.Type("日");
  EXPECT_EQ(name.Text(), "Adé 日L");
  const Subscription submitted = name.OnSubmitted.Subscribe({&name, [] { Say("sent"); }});
  Game.Tap(Vec3(0, 5, 0));
  EXPECT_THAT(Told(), IsEmpty()) << "the player may go on later";
  name.Focus();
  Keys.Press(Enter);
  EXPECT_FALSE(name.IsWriting());
  EXPECT_THAT(Told(), ElementsAre("sent"));
}

TEST_F(InputFieldTest, ATapSaysWhereToWriteAndOneBesideItThatThisIsAll) {
  InputField &first = Make(2), &second = Make(-2);
  first.SetText("WWW");
  const TextRenderer& text = *first.Object().Find("Text")->Get<TextRenderer>();
  Game.Tap(text.Object().ToWorld(Vec3(text.Layout().Characters[1].Origin, 0, 0)));
  Keys.Type("i");
  EXPECT_EQ(first.Text(), "WiWW");
  Game.Tap(second.Object());
  Keys.Type("x");
  EXPECT_EQ(first.Text() + second.Text(), "WiWWx");
  EXPECT_FALSE(first.IsWriting());
  Game.Tap(Vec3(0, 5, 0));
  EXPECT_FALSE(Keys.IsOpen());

  Game.Tap(second.Object());
  Game.PressBack();
  EXPECT_FALSE(second.IsWriting()) << "and the game has heard nothing of the key";
  Game.Tap(second.Object());
  second.Object().Destroy();
  Game.Frame();
  EXPECT_FALSE(Keys.IsOpen());
}

TEST_F(InputFieldTest, ATidierTextLeavesTheCaretWhereItWas) {
  InputField& name = Make(2);
  name.Focus();
  Keys.Type("a#cd");
  Keys.Press(Left);
  name.SetText("acd");
  Keys.Type("x");
  EXPECT_EQ(name.Text(), "acxd");
}

// Limits count as servers do: an emoji is two.
TEST_F(InputFieldTest, TakesNoMoreThanThereIsRoomFor) {
  Keys.Open("", {.MaximumLength = 4});
  Keys.Type("a😀b😀");
  EXPECT_EQ(Keys.Text(), "a😀b");
}
}  // namespace
}  // namespace game
