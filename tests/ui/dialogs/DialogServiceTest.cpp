#include "ui/dialogs/DialogService.h"

#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/View.h"
#include "engine/scene/ComponentClass.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "system/CameraService.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/ModalBackdropController.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
using testing::ElementsAre;
using testing::FloatNear;

namespace {
struct Window : DialogBase {
  void Initialize(bool works) { Assert(works, "the window is broken"); }
  bool HasBackground() const override { return WantsBackground; }
  void Close(bool animate = true) override {
    if (CanClose) DialogBase::Close(animate);
  }
  void PlayShowAnimation() override {
    DialogBase::PlayShowAnimation();
    Assert(!IsShowBroken, "a picture of the window is gone");
  }
  void OnShowAnimationCompleted() override {
    DialogBase::OnShowAnimationCompleted();
    ++ShowsEnded;
  }
  void PlayCloseAnimation() override {
    SetInteractionsActive(false);
    _closeAnimation =
        Sequence::Create(this).Interval(CloseTime).OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
  }
  int Order() const { return Object().Get<SpriteRenderer>()->Order(); }
  bool IsSeen() const { return Object().IsActive(); }
  bool WantsBackground = true, CanClose = true, IsShowBroken = false;
  float CloseTime = 0.2f;
  int ShowsEnded = 0;
};
COMPONENT(Window);

struct DialogServiceTest : testing::Test {
  Window& Open(bool overlay = false, bool hasBackground = true) {
    auto& window = Dialogs.CreateDialog<Window>("Window");
    window.WantsBackground = hasBackground;
    window.Show(true, overlay);
    return window;
  }
  // The sorting order and the alpha of the backdrop that all dialogs share, once it has come to rest.
  std::pair<int, float> Dark() {
    Game.Run(0.5);
    const auto* dark = CameraService::Instance().Container().Find("ModalBackdrop");
    return {ModalBackdropService::Instance().GetSortingOrder(),
            dark->IsActive() ? dark->Get<SpriteRenderer>()->Alpha() : 0};
  }

  HeadlessGame Game{
      {.Level = 2,
       .Files = {{"Protoforms/Window.json", R"({"name": "Window", "sorting": "Dialog",
    "components": {"Window": {"RelativeContainer": "Panel"}, "SpriteRenderer": {"Order": 5}},
    "children": [{"name": "Panel", "components": {"SpriteRenderer": {"Sprite": "PrimitiveShapes/Square"}},
      "children": [{"name": "Button", "use": "Kit/ButtonGreen"}]}]})"},
                 {"Protoforms/WindowWithList.json", R"({"name": "WindowWithList", "use": "Window", "sorting": "Dialog",
      "children": [{"name": "List", "use": "Kit/List"}]})"}}}};
  DialogService& Dialogs = DialogService::Instance();
};

TEST_F(DialogServiceTest, EachDialogHasItsBandAndTheDarkIsBelowTheTopOne) {
  auto& a = Open();
  auto& b = Open();
  auto& c = Open();
  EXPECT_THAT((std::vector{a.Order(), b.Order(), c.Order()}), ElementsAre(5, 1005, 2005));
  EXPECT_THAT((std::vector{a.IsSeen(), b.IsSeen(), c.IsSeen()}), ElementsAre(false, false, true));
  EXPECT_EQ(Dark(), std::pair(2000, 0.785f));
  b.Close();
  EXPECT_EQ(c.Order(), 1005) << "the gap closes";
  EXPECT_EQ(Dark(), std::pair(1000, 0.785f));
  c.Close();
  EXPECT_FALSE(a.IsSeen()) << "not before the other has gone";
  EXPECT_EQ(Dark(), std::pair(0, 0.785f));
  EXPECT_TRUE(a.IsSeen());
  a.Close();
  EXPECT_EQ(Dark().second, 0);
}

TEST_F(DialogServiceTest, AListScrollsAboveTheDarkOfASecondDialog) {
  Open();
  auto& window = Dialogs.CreateDialog<Window>("WindowWithList");
  window.Show();
  Game.Run(0.5);
  Finger{Game}.Drag({0, -3}, {0, 0.5f}, 3);
  EXPECT_TRUE(window.Object().GetInTree<ScrollableArea>()->ScrollStarted());
}

TEST_F(DialogServiceTest, ADialogThatReturnsInTheMiddleOfItsPopKeepsItsSize) {
  auto& window = Open();
  Game.Run(0.1);
  auto& other = Open();
  other.CloseTime = 0;
  other.Close();
  Game.Run(1);
  EXPECT_TRUE(window.IsSeen());
  EXPECT_EQ(window.Object().Find("Panel")->LocalScale(), Vec3(1));
}

TEST_F(DialogServiceTest, ADialogWhoseShowFailsWhenItReturnsCanStillBeUsed) {
  auto& window = Open();
  Game.Run(0.5);
  auto& other = Open();
  other.CloseTime = 0;
  window.IsShowBroken = true;
  Game.ExpectError("a picture of the window is gone");
  other.Close();
  Game.Run(0.5);
  EXPECT_TRUE(window.Object().GetInTree<ActionButton>()->CanBeTouched());
  EXPECT_EQ(window.ShowsEnded, 2) << "once each time";
}

TEST_F(DialogServiceTest, ADialogWithAPriceKeepsItsCoinCounterWhenOneAboveItCloses) {
  BuyBoosterDialog::Open(InventoryType::TimeBooster);
  SceneObject& coins = *Dialogs.DialogContainer().Find("Top/Coins");
  const Vec3 shown = coins.LocalPosition();
  Open(true).Close();
  Game.Run(0.5);
  EXPECT_EQ(coins.LocalPosition(), shown);
}

TEST_F(DialogServiceTest, TheDarkMovesWithItsDialogWhenOneWithoutDarkCloses) {
  auto& plain = Open(false, false);
  Open().Show(true, false, {.Alpha = 0.9f});
  EXPECT_EQ(Dark(), std::pair(1000, 0.9f));
  plain.Close();
  EXPECT_EQ(Dark(), std::pair(0, 0.9f));
  Open().Close();
  EXPECT_EQ(Dark(), std::pair(0, 0.9f)) << "another dialog has hidden it";
}

TEST_F(DialogServiceTest, AColourOfTheDarkIsForOneUse) {
  auto& dark = ModalBackdropService::Instance();
  const auto* sprite = CameraService::Instance().Container().Find("ModalBackdrop")->Get<SpriteRenderer>();
  const Colour usual = sprite->Colour();
  dark.ShowInstant({1, 1, 1, 1});
  dark.Hide();
  EXPECT_EQ(sprite->Colour(), usual);
}

TEST_F(DialogServiceTest, OverlaysLeaveTheDialogBelowInSightAndDimLess) {
  auto& below = Open();
  for (int i = 0; i < 3; ++i) Open(true);
  EXPECT_TRUE(below.IsSeen());
  EXPECT_EQ(Dark().first, 0);
  const auto shades = [&] {
    std::vector<float> found;
    for (auto* dark : Dialogs.DialogContainer().GetAllInTree<ModalBackdropController>())
      found.push_back(dark->Object().Find("View")->Get<SpriteRenderer>()->Alpha());
    return found;
  };
  EXPECT_THAT(shades(), ElementsAre(FloatNear(0.785f, 1e-3f), FloatNear(0.654f, 1e-3f), FloatNear(0.561f, 1e-3f)));
  View view;
  view.Collect(*Camera::Main());
  std::vector<std::string> drawn;
  for (const Renderer* renderer : view.Order)
    if (const auto& name = renderer->Object().Name(); name == "Panel" || name == "View") drawn.push_back(name);
  EXPECT_THAT(drawn, ElementsAre("Panel", "View", "Panel", "View", "Panel", "View", "Panel")) << "each on its own dark";
  Dialogs.CurrentDialog()->Close();
  Game.Run(0.5);
  EXPECT_EQ(shades().size(), 2u);
}

// The top one takes long to go, and meanwhile the one at the bottom is closed, too.
TEST_F(DialogServiceTest, WhoeverIsOnTopIsSeenOnceAllIsStill) {
  auto& bottom = Open();
  auto& middle = Open();
  auto& top = Open();
  top.Close();
  bottom.Close();
  Game.Run(1);
  EXPECT_TRUE(middle.IsSeen());
  EXPECT_EQ(Dialogs.DialogCount(), 1);
}

TEST_F(DialogServiceTest, ButtonsRestWhileTheDialogMovesAndKeepTheirOwnState) {
  auto& window = Open();
  auto& button = *window.Object().GetInTree<ActionButton>();
  int clicks = 0;
  button.AssignAction({&button, [&] { ++clicks; }});
  Game.Tap(button.Object());
  EXPECT_EQ(clicks, 0) << "while it opens";
  Game.Run(0.5);
  Game.Tap(button.Object());
  EXPECT_EQ(clicks, 1);
  EXPECT_THAT(Game.Sounds(), testing::Contains("ui_click"));
  EXPECT_EQ(Game.Pulses().size(), 1u);
  button.SetEnabled(false);
  auto& other = Open();
  other.Close();
  Game.Run(1);
  Game.Tap(button.Object());
  EXPECT_EQ(clicks, 1) << "it was switched off on purpose";
}

TEST_F(DialogServiceTest, ButtonsOfADialogThatGoesAwayAreDeadAlsoWhenItHasJustCome) {
  auto& window = Open();
  auto& button = *window.Object().GetInTree<ActionButton>();
  int clicks = 0;
  button.AssignAction({&button, [&] { ++clicks; }});
  window.CloseTime = 1;
  Game.Run(0.1);
  window.Close();
  Game.Run(0.5);
  Game.Tap(button.Object());
  EXPECT_EQ(clicks, 0);
}

TEST_F(DialogServiceTest, ADialogThatCannotBeSetUpLeavesNothingBehind) {
  auto& below = Open();
  Game.Run(0.5);
  EXPECT_ANY_THROW(Dialogs.OpenDialog<Window>("Window", false));
  EXPECT_EQ(Dialogs.CurrentDialog(), &below);
  Game.Frame();
  EXPECT_EQ(Dialogs.DialogContainer().GetAllInTree<Window>().size(), 1u);
}

TEST_F(DialogServiceTest, AllDialogsCloseAlsoThoseThatWouldNot) {
  Open().CanClose = false;
  Open();
  Dialogs.CloseAllDialogs();
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  Open();
  Game.PressBack();
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
}
}  // namespace
}  // namespace game
