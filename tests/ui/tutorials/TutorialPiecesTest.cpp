/*
 * Sets up the pieces that tutorials are made of and checks where they stand or whether they are
 * there. Each test starts its own game, so nothing carries over between them. Time is let pass
 * with Run or Frame; a position read without either is the one that the setup call gave at once.
 */
#include <gtest/gtest.h>

#include "mainscene/settings/SettingsDialog.h"
#include "superball/home/SuperBallInfoDialog.h"
#include "system/CameraService.h"
#include "tests/superball/WakeSuperBall.h"
#include "tests/support/HeadlessGame.h"
#include "ui/tooltips/GenericTooltipDisplay.h"
#include "ui/tutorials/TutorialBackground.h"
#include "ui/tutorials/TutorialUtils.h"

namespace game {
namespace {
constexpr float Z = 25;

TEST(TutorialPieces, ATurnedHandGoesToItsTargetToo) {
  HeadlessGame game({.Level = 2});
  auto& hand = TutorialUtils::InstantiateTutorialHand(Z);
  hand.SetFreeMoveBetween({-2, 0, 0}, {2, 1, 0}, 1, 35, 0, Loop::Restart);
  game.Run(0.5);
  // Half of a move that takes 1 is over, so the target should be midway between (-2, 0) and (2,
  // 1), at (0, 0.5).
  const Vec3 middle = hand.Object().Find("Container/Pivot/Target")->Position();
  EXPECT_NEAR(middle.x, 0, 0.1f);
  EXPECT_NEAR(middle.y, 0.5f, 0.1f);
}

TEST(TutorialPieces, ASmallHandDragsItsPictureFromTheThingItself) {
  HeadlessGame game({.Level = 2});
  auto& hand = TutorialUtils::InstantiateTutorialTargetWithImage(Z);
  hand.SetData({}, 1, 0.5f);
  hand.SetFreeMoveBetween({-2, 1, 0}, {2, 1, 0}, 1, 0);
  // Both ends of the move have y = 1, so this holds wherever the hand is on its way.
  EXPECT_NEAR(hand.Object().Find("Container/Pivot/Target/Image")->Position().y, 1, 0.01f);
}

TEST(TutorialPieces, ABubbleComesBackToTheScreenAndItsArrowStays) {
  HeadlessGame game({.Level = 2});
  auto& bubble = TutorialUtils::InstantiateTutorialBubble(Z);
  bubble.SetData({-3, 2, 0}, {6, 2}, "Here!", {.CheckScreenBounds = true});
  const float left = CameraService::Instance().GetScreenRect(false).X;
  // Half of the width 6 is 3, which leaves 0.8 between the bubble and the left side of the screen.
  EXPECT_NEAR(bubble.Object().Find("Container")->Position().x, left + 3.8f, 0.01f);
  EXPECT_NEAR(bubble.Object().Find("Container/Arrow")->Position().x, -3, 0.01f);
}

TEST(TutorialPieces, GoWithTheDialogThatAnotherOneHides) {
  HeadlessGame game({.Level = 24});
  const auto isDark = [&] { return game.Root().GetInTree<TutorialBackground>() != nullptr; };
  JoinSuperBall(0);
  SuperBallInfoDialog::Open(false, 0, {}, true);
  game.Run(1);
  EXPECT_TRUE(isDark());
  SettingsDialog::Open();
  // A single frame has to be enough for the background to go.
  game.Frame();
  EXPECT_FALSE(isDark());
}

TEST(TutorialPieces, ATooltipReplacesTheOneBefore) {
  HeadlessGame game({.Level = 2});
  auto& tooltip = TutorialUtils::InstantiateTutorialTooltip(Z);
  const auto shown = [&] { return game.Root().GetAllInTree<GenericTooltipDisplay>().size(); };
  tooltip.ShowTooltip("One", {0, 0, 0}, {7, 2});
  tooltip.ShowTooltip("Two", {0, 3, 0}, {7, 2});
  game.Run(0.5);
  EXPECT_EQ(shown(), 1u);
  tooltip.HideTooltip();
  game.Frame();
  EXPECT_EQ(shown(), 0u);
}
}  // namespace
}  // namespace game
