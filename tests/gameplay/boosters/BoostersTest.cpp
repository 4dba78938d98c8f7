#include <gmock/gmock.h>

#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "player/InventoryService.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
TEST(BoostersOfALevel, HelpOneAfterTheOther) {
  LevelGame game(12, {.Goals = {{'a', 9}}, .Others = {{'b', 6}, {'c', 6}}});
  auto& board = GameplayBoardService::Instance();
  int uses = 0;
  const auto heard = GameManager::Instance().OnBoosterUsed.Subscribe({&game.Root(), [&] { ++uses; }});
  const auto use = [&](const char* button, InventoryType type) {
    InventoryService::Instance().SetItemAmount(type, 2);
    game.Tap(
        *GameplayUIService::Instance().BottomPanel().Object().Find(std::string("Boosters/InGameBoosters/") + button));
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(type), 1) << button;
  };
  const auto rest = [&] {
    game.Run(4);
    EXPECT_EQ(game.HeldLocks(), std::vector<std::string>());
    EXPECT_EQ(game.Escaped(), std::vector<std::string>());
  };
  const auto open = [] { return GoalService::Instance().GetGoalCount(LevelGame::TypeOf('a')); };

  game.TapAll("ab");
  EXPECT_EQ(open(), 8);
  use("Magnet", InventoryType::MagnetBooster);
  rest();
  EXPECT_EQ(open(), 6) << "it completes what has been begun";
  EXPECT_EQ(game.Tray(), "b");
  EXPECT_EQ(board.GetItemCount(game.TypeOf('a')), 6);

  game.TapAll("a");
  game.Run(1);
  use("Undo", InventoryType::UndoBooster);
  rest();
  EXPECT_EQ(open(), 6);
  EXPECT_EQ(game.Tray(), "b");
  EXPECT_EQ(board.GetItemCount(game.TypeOf('a')), 6);
  EXPECT_GT(board.GetAllItemsOfType(game.TypeOf('a')).back()->Object().Position().z, -3)
      << "it flies far into the board";

  const float height = board.GetMaxY();
  std::vector<Vec3> places;
  for (const BaseItem* item : board.GetAllItems()) places.push_back(item->Object().Position());
  use("Twister", InventoryType::ShuffleBooster);
  game.Run(0.8);
  EXPECT_GT(board.GetMaxY(), height + 2) << "all is in the air";
  rest();
  int moved = 0;
  for (size_t i = 0; i < places.size(); ++i)
    moved += glm::distance(board.GetAllItems()[i]->Object().Position(), places[i]) > 0.5f;
  EXPECT_GT(moved, int(places.size()) / 2);

  use("Freeze", InventoryType::FreezeBooster);
  game.Run(2);
  const float time = GameTimerService::Instance().GetRemainingTime();
  game.Run(8);
  EXPECT_EQ(GameTimerService::Instance().GetRemainingTime(), time);
  game.Run(2);
  EXPECT_LT(GameTimerService::Instance().GetRemainingTime(), time);
  rest();
  EXPECT_EQ(uses, 4) << "hints begin anew after each";
}

TEST(BoostersOfALevel, KeepWhatTheMagnetPullsFromFingers) {
  LevelGame game(12, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}});
  const auto use = [&](const char* button, InventoryType type) {
    InventoryService::Instance().SetItemAmount(type, 1);
    game.Tap(
        *GameplayUIService::Instance().BottomPanel().Object().Find(std::string("Boosters/InGameBoosters/") + button));
  };
  game.TapAll("a");
  game.Run(1);
  use("Undo", InventoryType::UndoBooster);
  game.Run(0.6);  // it flies back onto the board, and is not there yet
  const auto things = GameplayBoardService::Instance().GetAllItemsOfType(game.TypeOf('a'));
  ASSERT_EQ(things.size(), 3u);
  use("Magnet", InventoryType::MagnetBooster);
  for (int frame = 0; frame < 180; ++frame) {
    game.Frame();
    for (const MatchItem* thing : things)
      ASSERT_NE(thing->Model().Object().Layer(), LayerNumber("Matchable Base")) << "after " << frame << " frames";
  }
}

TEST(BoostersOfALevel, LeaveToTheLightningWhatItStrikes) {
  LevelGame game(12, {.Goals = {{'a', 9}}, .Others = {{'b', 3}}});
  game.TapAll("baa");
  game.Run(1);
  for (MatchItem* thing : MatchService::Instance().GetMatchItems(GoalFilter::Goals)) thing->PrepareForDestroy();
  InventoryService::Instance().SetItemAmount(InventoryType::UndoBooster, 1);
  game.Tap(*GameplayUIService::Instance().BottomPanel().Object().Find("Boosters/InGameBoosters/Undo"));
  EXPECT_EQ(game.Tray(), "") << "it takes back the thing before";
  game.TapAll("a");
  const auto pulled = GameplayBoardService::Instance().GetMatchGroup(LevelGame::TypeOf('a'));
  EXPECT_EQ(pulled.size(), 3u);
  for (const MatchItem* thing : pulled) EXPECT_NE(thing->ItemState(), ItemState::WillBeDestroyed);
}

TEST(BoostersOfALevel, AreNotSpentForNothing) {
  LevelGame game(12, {.Goals = {{'a', 2}}, .Others = {{'b', 3}}});
  for (const auto& [button, type, why] : {std::tuple("Magnet", InventoryType::MagnetBooster, "it takes three"),
                                          {"Undo", InventoryType::UndoBooster, "the tray is empty"}}) {
    InventoryService::Instance().SetItemAmount(type, 1);
    game.Tap(
        *GameplayUIService::Instance().BottomPanel().Object().Find(std::string("Boosters/InGameBoosters/") + button));
    game.Run(1);
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(type), 1) << why;
    EXPECT_EQ(game.HeldLocks(), std::vector<std::string>());
  }
}

TEST(BoostersOfALevel, AreSoldBehindTheirPadlockToo) {
  LevelGame game(6, {.Goals = {{'a', 3}}, .Others = {}});
  InventoryService::Instance().SetItemAmount(InventoryType::FreezeBooster, 0);
  game.Tap(*GameplayUIService::Instance().BottomPanel().Object().Find("Boosters/InGameBoosters/Freeze"));
  EXPECT_TRUE(game.TopDialog<BuyBoosterDialog>());
}
}  // namespace
}  // namespace game
