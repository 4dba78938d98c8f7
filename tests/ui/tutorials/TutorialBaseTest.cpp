/*
 * Runs a lesson that darkens the screen and lets a single button be touched, and checks that
 * touches are free again however it ends. The fixture counts the taps on two buttons and starts
 * the lesson as a routine, which goes on as the game runs. It ends when its condition holds, when
 * it is destroyed or when its target goes.
 */
#include "ui/tutorials/TutorialBase.h"

#include <gtest/gtest.h>

#include "engine/drawing/SpriteRenderer.h"
#include "tests/support/HeadlessGame.h"
#include "ui/input/InputListener.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/InfoButtonTutorial.h"

namespace game {
namespace {
// A lesson that wants one of two buttons to be tapped.
struct TutorialBaseTest : testing::Test {
  struct Button {
    ActionButton& Touched;
    int Taps = 0;
  };
  explicit TutorialBaseTest() {
    for (Button* button : {&Taught, &Other}) {
      button->Touched.Object().GetInTree<SpriteRenderer>()->SetLayer(SortingLayer::Dialog);
      // The action keeps a pointer to the fixture's own member, so the count is reached wherever
      // the tap comes from.
      button->Touched.AssignAction({&button->Touched, [button] { ++button->Taps; }});
    }
    Taught.Touched.Object().SetPosition({2, 3, 0});
    Other.Touched.Object().SetPosition({-2, -3, 0});
    Routines::Instance().Start(Lesson->Start());
  }
  TutorialBackground* Dark() { return Game.Root().GetInTree<TutorialBackground>(); }

  HeadlessGame Game{{.Level = 2}};
  Button Taught{Instantiate<ActionButton>("Kit/ButtonGreen", &Game.Root())};
  Button Other{Instantiate<ActionButton>("Kit/ButtonGreen", &Game.Root())};
  // The condition reads Taught.Taps through the fixture. Declared last, the lesson is destroyed
  // before the buttons and the game it works on.
  std::unique_ptr<TutorialBase> Lesson =
      std::make_unique<InfoButtonTutorial>(Taught.Touched.Object(), [this] { return Taught.Taps > 0; });
};

TEST_F(TutorialBaseTest, OnlyWhatItShowsCanBeTouched) {
  Game.Tap(Taught.Touched.Object());
  EXPECT_EQ(Taught.Taps, 0) << "touches are off while it comes";
  Game.Run(1);
  Game.Tap(Other.Touched.Object());
  // The fade back in follows at once, so the end of the first fade must not take the darkness away
  // half a second later.
  Dark()->FadeOut();
  Dark()->FadeIn();
  Game.Run(0.5);
  Game.Tap(Other.Touched.Object());
  EXPECT_EQ(Other.Taps, 0);
  Game.Tap(Taught.Touched.Object());
  EXPECT_EQ(Taught.Taps, 1);
  Game.Run(0.1);
  EXPECT_FALSE(Dark());
  Game.Tap(Other.Touched.Object());
  EXPECT_EQ(Other.Taps, 1);
}

TEST_F(TutorialBaseTest, OneThatEndsEarlyLocksNobodyOut) {
  Game.Run(0.1);
  EXPECT_TRUE(InputListener::Instance().IsLocked());
  // No time passes between this and the tap, so destroying the lesson has to release the lock by
  // itself.
  Lesson.reset();
  Game.Tap(Other.Touched.Object());
  EXPECT_EQ(Other.Taps, 1);
}

TEST_F(TutorialBaseTest, ATargetThatGoesEndsIt) {
  Game.Run(1);
  EXPECT_TRUE(Dark());
  // The taught button was never tapped, so the condition cannot end the lesson here. Its reference
  // must not be used from now on.
  Taught.Touched.Object().Destroy();
  Game.Run(0.1);
  EXPECT_FALSE(Dark());
  Game.Tap(Other.Touched.Object());
  EXPECT_EQ(Other.Taps, 1);
}
}  // namespace
}  // namespace game
