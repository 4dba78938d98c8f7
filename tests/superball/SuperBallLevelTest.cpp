// Levels of a player who has the super ball.
#include <gmock/gmock.h>

#include "engine/drawing/Camera.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/dialogs/PauseDialog.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "levels/data/ItemTypeService.h"
#include "superball/level/SuperBallGenerator.h"
#include "superball/level/SuperBallGeneratorService.h"
#include "superball/level/SuperBallThunderGeneratorService.h"
#include "system/CameraService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/superball/WakeSuperBall.h"
#include "tests/support/FreshFolder.h"
#include "ui/tutorials/TutorialObject.h"

namespace game {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

const LevelGame::Board FullBoard{.Goals = {{'a', 9}},
                                 .Others = {{'b', 9}, {'c', 9}, {'d', 9}, {'e', 9}, {'f', 9}, {'g', 9}, {'h', 9}}};

void OpenLevel(HeadlessGame& game) {
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(3);
}
// Reports `count` matches, without making them.
void Match(int count) {
  for (int i = 0; i < count; ++i) GameplayActionService::Instance().OnItemVisuallyCollected(3, ItemCollectType::Match);
}
std::vector<BaseItem*> Balls() {
  auto items = GameplayBoardService::Instance().GetAllItems();
  std::erase_if(items, [](const BaseItem* item) { return item->ItemType() < ItemTypeService::SuperBallItemIndex; });
  return items;
}
int ThingsLeft() {
  return GameplayBoardService::Instance().GetMatchItemCount();
}

TEST(SuperBallLevel, FiveMatchesMakeABallThatStrikesTwelveThings) {
  HeadlessGame game({.Level = 120});
  JoinSuperBall(10);
  LevelGame::Load(FullBoard);
  OpenLevel(game);
  ASSERT_TRUE(GameplayUIService::Instance().BottomPanel().SuperBallGenerator());
  Match(4);
  game.Run(2);
  EXPECT_THAT(Balls(), IsEmpty());
  Match(7);
  game.RunUntil([] { return Balls().size() == 2; }, 4);
  game.Run(3);
  EXPECT_THAT(LevelGame::Escaped(), IsEmpty());
  EXPECT_THAT(LevelGame::HeldLocks(), IsEmpty());
  EXPECT_NEAR(SuperBallGeneratorService::Instance().CurrentCharge(), 0.1f, 0.07f) << "what is left drains";

  const int before = ThingsLeft();
  game.Tap(Balls()[0]->Object().Position());
  game.Run(3);
  EXPECT_EQ(ThingsLeft(), before - 12);
  EXPECT_EQ(Balls().size(), 1u);
  EXPECT_THAT(LevelGame::HeldLocks(), IsEmpty());

  GameManager::Instance().Quit();
  EXPECT_FALSE(SuperBallService::Instance().IsSuperBallActive());
}

TEST(SuperBallLevel, ComesBackWholeAfterAKill) {
  const FreshFolder files;
  const auto first = files / "first", second = files / "second", third = files / "third";
  const auto kill = [](const std::filesystem::path& data) {
    Engine::Instance().Paused(true);
    CopyData(Engine::Instance().Options().Data, data);
  };
  {
    HeadlessGame game({.Level = 120, .Data = first});
    JoinSuperBall(10);
    LevelGame::Load(FullBoard);
    OpenLevel(game);
    Match(5);
    game.RunUntil([] { return !Balls().empty(); }, 4);
    game.Run(3);
    Match(8);  // one more ball is due, and a half
    kill(second);
  }
  int goals = 0;
  {
    HeadlessGame game({.Data = second});
    ASSERT_TRUE(GameManager::Find());
    EXPECT_EQ(Balls().size(), 1u);
    game.Run(1);
    game.PressBack();  // out of the pause
    game.RunUntil([] { return Balls().size() == 2; }, 4);
    game.Run(3);
    EXPECT_NEAR(SuperBallGeneratorService::Instance().CurrentCharge(), 0.5f, 0.1f);
    for (const BaseItem* ball : Balls()) game.Tap(ball->Object().Position());
    game.Run(0.5);  // no bolt has struck yet
    goals = GoalService::Instance().GetTotalRemainingGoalCount();
    kill(third);
  }
  HeadlessGame game({.Data = third});
  ASSERT_TRUE(GameManager::Find());
  EXPECT_THAT(Balls(), IsEmpty()) << "they were used";
  EXPECT_LE(ThingsLeft(), 72 - 24);
  EXPECT_LE(GoalService::Instance().GetTotalRemainingGoalCount(), goals);
  EXPECT_TRUE(SuperBallService::Instance().IsSuperBallActive());
}

// The lesson waits for the charger, and the level for the lesson.
TEST(SuperBallLevel, BringsTheChargerOfABallThatCameDuringTheLastTry) {
  HeadlessGame game({.Level = 120});
  JoinSuperBall(4, true);
  OpenLevel(game);
  SuperBallService::Instance().ForceActivate();
  GameManager::Instance().Quit();
  game.TapInDialog("Content/TryAgain");
  game.RunUntilSceneIsOpen();
  game.Run(1);
  EXPECT_TRUE(SuperBallService::Instance().IsOnGameplayTutorial());
  EXPECT_TRUE(GameplayUIService::Instance().BottomPanel().SuperBallGenerator());
}

TEST(SuperBallLevel, TeachesAlsoWhoFirstDoesEverythingWrong) {
  HeadlessGame game({.Level = 120});
  JoinSuperBall(10, true);
  OpenLevel(game);
  const auto isTaught = [] { return SuperBallService::Instance().IsOnGameplayTutorial(); };
  ASSERT_TRUE(isTaught());
  std::minstd_rand random{7};
  for (int tap = 0; tap < 25; ++tap) {
    game.Tap(Camera::Main()->ScreenToWorld({float(random() % 540), 200 + float(random() % 760)}));
    game.PressBack();
    game.Run(0.1);
  }
  if (game.TopDialog<PauseDialog>()) game.PressBack();
  ScriptedPlayer player(0.3f);
  for (int frame = 0; isTaught() && frame < 60 * 60; ++frame) {
    player.Step();
    game.Frame();
  }
  EXPECT_FALSE(isTaught());
  game.Run(3);
  EXPECT_THAT(LevelGame::HeldLocks(), IsEmpty());
  EXPECT_FALSE(CameraService::Instance().Container().GetInTree<TutorialObject>());
}

TEST(SuperBallThunder, JumpsToAndFroOverTheBoard) {
  const auto order = SuperBallThunderGeneratorService::SortByXDistance;
  EXPECT_THAT(order({0, 0.5f, 3, -3, 1, -1.2f}), ElementsAre(0, 2, 3, 4, 5, 1));
  EXPECT_THAT(order({0, 0.1f, 0.3f}), ElementsAre(0, 2, 1));
  EXPECT_THAT(order({2}), ElementsAre(0));
  EXPECT_THAT(order({}), IsEmpty());
}
}  // namespace
}  // namespace game
