/*
 * Plays a tutorial dialog through its steps and checks that it can be closed only once they have
 * all been shown. Then a second dialog is put over it, and the taps must reach the upper one
 * first. The callback given to OpenDialog says "closed", so what was told shows when the lower one
 * really ends.
 */
#include "ui/tutorials/GenericStepTutorialDialog.h"

#include <gmock/gmock.h>

#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
TEST(GenericStepTutorialDialog, ItsStepsComeOneAfterTheOtherAndThenATapClosesIt) {
  constexpr const char* button =
      R"({"name": "InfoButton", "use": "Kit/InfoButton", "set": {"TutorialButton.Tutorial": "Kit/Steps"}})";
  HeadlessGame game({.Level = 2, .Files = {{"Protoforms/InfoButton.json", button}}});
  // Empties what was told and played so far, so that the later checks count from here.
  Told();
  game.Sounds();
  const auto closed = [] { Say("closed"); };
  DialogService::Instance().OpenDialog<GenericStepTutorialDialog>("Kit/Steps", Callback<>(closed));
  auto& dialog = *HeadlessGame::TopDialog<GenericStepTutorialDialog>();
  // A part counts as shown by its scale, since it exists from the start and grows when its turn
  // comes.
  const auto shown = [&](const char* part) { return dialog.Object().Find(part)->LocalScale().x > 0.5f; };
  game.Run(0.7);
  EXPECT_TRUE(shown("Content/Step0"));
  EXPECT_FALSE(shown("Content/Step1"));
  // Neither the back key nor a tap may close the dialog halfway.
  game.PressBack();
  game.Tap(Vec3(0, -8, 0));
  EXPECT_TRUE(HeadlessGame::TopDialog<GenericStepTutorialDialog>()) << "not before all was seen";
  game.Run(2);
  EXPECT_TRUE(shown("Content/TapToContinue"));
  EXPECT_EQ(game.Sounds().size(), 3u);

  // Another dialog covers it for a while.
  Instantiate<ActionButton>("InfoButton", &game.Root()).Click();
  game.Run(2.5);
  game.Tap(Vec3(0, -8, 0));
  game.Run(0.5);
  // This tap went to the dialog on top, so the callback of the one below has not run. The next tap
  // reaches that one.
  EXPECT_THAT(Told(), testing::IsEmpty());
  game.Tap(Vec3(0, -8, 0));
  game.Run(0.5);
  EXPECT_THAT(Told(), testing::ElementsAre("closed"));
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
