/*
 * Opens tooltips in a headless game and checks where they stand, what closes them and that a
 * covered dialog gets none. Open builds a tooltip for a point and leaves showing it to the caller,
 * where Show(true) makes one that leaves by itself and Show(false) one that waits for a touch. The
 * button of the fixture opens its own tooltip at each tap, which is how the tests tell a closing
 * tap from an opening one.
 */
#include "ui/tooltips/TooltipUtils.h"

#include <gtest/gtest.h>

#include "engine/drawing/SpriteRenderer.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "system/CameraService.h"
#include "tests/support/HeadlessGame.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipInputDetectionService.h"

namespace game {
namespace {
struct TooltipTest : testing::Test {
  TooltipTest() {
    Button.Object().SetPosition({-3, 4, 0});
    Button.AssignAction({&Button, [this] { Open(Button.Object().Position(), &Button).Show(false); }});
  }
  GenericTooltipDisplay& Open(Vec3 target, InteractableObject* source = nullptr) {
    // The source ties the tooltip to the button that opened it. A tap there both counts as a touch
    // that closes and runs the button's action again, and the two together must not leave a new
    // tooltip open.
    auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
        {.SourceInteractable = source, .Parent = &Game.Root(), .TargetPoint = target, .ArrowPointOffset = {0, 0.5f}},
        "The same old story, told once more.", {.Size = {6, 3}});
    tooltip.SetSorting(SortingLayer::Tutorial, 0);
    return tooltip;
  }
  GenericTooltipDisplay* Shown() const { return Game.Root().GetInTree<GenericTooltipDisplay>(false); }

  // Mutable, since Shown() is const and still has to reach the root through it. It stands before
  // Button, which is created under that root.
  mutable HeadlessGame Game{{.Level = 2}};
  ActionButton& Button = [this]() -> ActionButton& {
    auto& button = Instantiate<ActionButton>("Kit/ButtonGreen", &Game.Root());
    // The button is moved to the layer in which Open also places the tooltips.
    button.Object().GetInTree<SpriteRenderer>()->SetLayer(SortingLayer::Tutorial);
    return button;
  }();
};

TEST_F(TooltipTest, TheyStayInsideTheScreen) {
  const Rect screen = CameraService::Instance().GetScreenRect(false);
  // Four targets near the corners, where the balloon has to give way, and one nearer the middle.
  for (const Vec2 target : {Vec2(-5, 9), Vec2(5, 9), Vec2(0, 4), Vec2(-5, -9), Vec2(5, -9)}) {
    auto& tooltip = Open(Vec3(target, 0));
    const Bounds balloon = tooltip.Object().Find("Balloon/Background")->Get<SpriteRenderer>()->WorldBounds();
    EXPECT_GE(balloon.Min.x, screen.X) << target.x << ", " << target.y;
    EXPECT_LE(balloon.Max.x, screen.Right()) << target.x << ", " << target.y;
    EXPECT_GE(balloon.Min.y, screen.Y) << target.x << ", " << target.y;
    EXPECT_LE(balloon.Max.y, screen.Top()) << target.x << ", " << target.y;
    const Vec3 tip = tooltip.Object().Find("Balloon/Arrow/Point")->Position();
    // The arrow is on the side towards the middle of the screen: below a target at 9 its tip is at
    // 8.5, above one at -9 it is at -8.5.
    EXPECT_NEAR(tip.y, target.y + (target.y < 0 ? 0.5f : -0.5f), 0.01f) << "it points at its target";
    // Sideways the tip may be off by up to half a unit, as the balloon has to stay on the screen.
    EXPECT_NEAR(tip.x, target.x, 0.5f);
  }
}

TEST_F(TooltipTest, OneIsOpenAtATimeAndATouchElsewhereClosesIt) {
  Game.Tap(Button.Object());
  Game.Run(0.5);
  const Ref<GenericTooltipDisplay> first = Shown();
  ASSERT_TRUE(first);
  Game.Tap(Button.Object());
  Game.Frame();
  EXPECT_FALSE(Shown()) << "the second tap on the same button only closes";

  Game.Tap(Button.Object());
  // The button's tooltip is open at this point, and showing another must remove it.
  Open({3, -2, 0}).Show(true);
  Game.Frame();
  EXPECT_EQ(Game.Root().GetAllInTree<GenericTooltipDisplay>().size(), 1u);
  {
    // While this hold lives, a touch elsewhere closes nothing. The braces end it before the same
    // tap is tried again.
    const LockHold lesson = TooltipInputDetectionService::Instance().HoldDetection();
    Game.Tap(Vec3(4, 8, 0));
    Game.Frame();
    EXPECT_TRUE(Shown());
  }
  Game.Tap(Vec3(4, 8, 0));
  Game.Frame();
  EXPECT_FALSE(Shown());

  Open({3, -2, 0}).Show(true);
  Game.Run(2.5);
  EXPECT_FALSE(Shown()) << "a temporary one leaves by itself";
}

TEST_F(TooltipTest, OneOfADialogNeverLiesOverTheNext) {
  auto& dialogs = DialogService::Instance();
  const auto open = [&] {
    dialogs.OpenDialog<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
    return &dialogs.CurrentDialog()->Object();
  };
  // Used again after the second dialog has opened, so this object has to outlive that.
  SceneObject* first = open();
  const auto explains = [&] {
    TooltipUtils::InitializeAutoSizableTextTooltip({.Parent = first, .TargetPoint = {}}, "A prize", {.Size = {6, 3}})
        .Show(true);
    Game.Frame();
    // Looks through the whole tree of the first dialog, so the last check also fails if the
    // tooltip of the first call is still there.
    return bool(first->GetInTree<GenericTooltipDisplay>(true));
  };
  EXPECT_TRUE(explains());
  open();
  EXPECT_FALSE(explains());
}
}  // namespace
}  // namespace game
