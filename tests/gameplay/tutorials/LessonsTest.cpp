/*
 * Plays whole levels without a display and checks how their tutorials begin, survive disturbance
 * and end. The tests watch a lesson from two sides: the lock GameTutorialActive, which IsTaught
 * reads, and the TutorialObject under the camera's container. The parameterized suite runs the
 * same two scenarios on the levels listed for it, while the single tests after it pin down one
 * lesson or dialog each. Time passes only when a test runs frames, so the order of taps and runs
 * is part of what is tested.
 */
#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "foundation/app/ApplicationStateService.h"
#include "gameplay/dialogs/PauseDialog.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "system/CameraService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/superball/WakeSuperBall.h"
#include "ui/input/InputListener.h"
#include "ui/tutorials/MatchTutorialDialog.h"
#include "ui/tutorials/TutorialObject.h"

namespace game {
namespace {
// Without a scene state service the answer is false, so this can also be asked where no level is
// open.
bool IsTaught() {
  const auto* state = GameplaySceneStateService::Find();
  return state && state->GameTutorialActive.IsLocked();
}

// The parameter is the level that gives the lesson.
class Lesson : public testing::TestWithParam<int> {};
// Each test is named after its level number.
INSTANTIATE_TEST_SUITE_P(, Lesson, testing::Values(1, 2, 3, 4, 5, 7, 9, 17, 18), testing::PrintToStringParamName());

TEST_P(Lesson, IsLearntAlsoByWhoFirstDoesEverythingWrong) {
  LevelGame game({.Level = GetParam(), .Width = 450, .Height = 1050});
  ASSERT_TRUE(IsTaught());
  // Seeded with the level, so the taps differ between levels but are the same in every run.
  std::minstd_rand random{unsigned(GetParam())};
  for (int tap = 0; tap < 25; ++tap) {
    // Gives x from 0 to 449 and y from 250 to 1049, so a tap never leaves the 450 x 1050 screen.
    game.Tap(Camera::Main()->ScreenToWorld({float(random() % 450), 250 + float(random() % 800)}));  // not on Pause
    game.PressBack();
    // Taps 0, 8, 16 and 24 are each followed by a sleep and a wake-up of the app.
    if (tap % 8 == 0)
      for (const bool sleeps : {true, false}) Engine::Instance().Paused(sleeps);
    game.Run(0.1);
  }
  Screen::Instance().SetSize(720, 960);  // the phone is unfolded
  ScriptedPlayer player(0.3f);
  // The limit of 1800 frames turns a lesson that never ends into a failed check below instead of
  // an endless loop.
  for (int frame = 0; IsTaught() && frame < 30 * 60; ++frame) {
    player.Step();
    game.Frame();
  }
  EXPECT_FALSE(IsTaught());
  game.Run(3);
  if (game.TopDialog<PauseDialog>()) game.PressBack();  // the game has slept
  game.Run(1);
  EXPECT_EQ(GameManager::Instance().State(), GameState::Playing);
  EXPECT_THAT(game.HeldLocks(), testing::IsEmpty());
  EXPECT_FALSE(CameraService::Instance().Container().GetInTree<TutorialObject>());
}

TEST_P(Lesson, GoesWithTheLevel) {
  LevelGame game(GetParam());
  ASSERT_TRUE(IsTaught());
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(CameraService::Instance().Container().GetInTree<TutorialObject>());
  EXPECT_FALSE(InputListener::Instance().IsLocked());
  EXPECT_FALSE(ApplicationStateService::Instance().DoubleInputLock.IsLocked());
}

TEST(LessonOfUndo, CallsItFreeOnlyWhenThereIsSomethingToTakeBack) {
  LevelGame game(5);
  const SceneObject& free =
      *GameplayUIService::Instance().BottomPanel().Object().Find("Boosters/InGameBoosters/Undo/Free");
  EXPECT_FALSE(free.IsActive());
  ScriptedPlayer player(0.3f);
  // The condition also plays: the player takes a step before the count is read, so waiting for it
  // moves the game on.
  const auto hasTaken = [&] {
    player.Step();
    return MatchService::Instance().GetUsableMatchItemCount() > 0;
  };
  game.RunUntil(hasTaken, 5);
  game.Run(0.1);
  EXPECT_TRUE(free.IsActive());
}

TEST(LessonByExample, CanBeLeftAlsoWhereAnotherDialogHasHiddenIt) {
  LevelGame game(4);
  auto& dialogs = DialogService::Instance();
  ASSERT_TRUE(game.TopDialog<MatchTutorialDialog>());
  dialogs.OpenDialog<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
  game.Run(1);
  // The lesson's dialog has to come back by itself before its Continue button can be tapped.
  dialogs.CloseCurrentDialog(true);
  game.Run(3);
  game.TapInDialog("Content/Continue");
  game.Run(0.5);
  EXPECT_FALSE(dialogs.IsAnyActiveDialog());
}

// The lesson darkens the screen, and nobody could close the pause dialog below that.
TEST(LessonOnTheBoard, WaitsForWhoHasPausedBefore) {
  for (const bool isOfSuperBall : {false, true}) {
    HeadlessGame game({.Level = isOfSuperBall ? 120 : 17});
    // Joining comes before the scene opens, so that the level starts as one of the Super Ball.
    if (isOfSuperBall) JoinSuperBall(10, true);
    SceneManager::Instance().OpenGameplayScene();
    game.RunUntilSceneIsOpen();
    // Tapped as soon as the scene is open, to get the pause dialog in before the lesson.
    game.Tap(GameplayUIService::Instance().TopPanel().GetSettingsButtonPosition());
    game.Run(6);
    ASSERT_TRUE(game.TopDialog<PauseDialog>());
    const auto isDark = [] { return bool(CameraService::Instance().Container().GetInTree<TutorialObject>()); };
    EXPECT_FALSE(isDark());
    game.TapInDialog("Content/Resume");
    game.RunUntil(isDark, 1);
  }
}
}  // namespace
}  // namespace game
