// The seconds after a won level, as the player sees them.
#include <gmock/gmock.h>

#include "engine/text/TextRenderer.h"
#include "foundation/app/ApplicationStateService.h"
#include "gameplay/items/ItemModel.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
using testing::Contains;
using testing::StartsWith;

struct LevelWonAnimationTest : testing::Test {
  static SceneObject& At(const std::string& path) { return *MainSceneUI::Instance().Object().Find("Home/" + path); }
  static std::string TextAt(const std::string& path) { return At(path).Get<TextRenderer>()->Text(); }
  static std::string Crate() { return TextAt("Crate/Box/Body/Sign/Text"); }
  static std::string Coins() { return TextAt("TopPanel/Coins/Text"); }
  static size_t Things(bool alsoWaiting) {
    return MainSceneUI::Instance().Object().GetAllInTree<MatchItemModel>(alsoWaiting).size();
  }
  // Home from the level that is the player's next one.
  void Win(std::map<int, int> collected, int coins) {
    auto& inventory = InventoryService::Instance();
    inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
    if (coins > 0) inventory.AddItemAmount(InventoryType::Coin, coins);
    const auto task = std::make_shared<LevelWonAnimationFlowTask>(std::move(collected), coins);
    SceneManager::Instance().ChangeScene(
        {.Target = SceneEnum::MainScene, .OnScopeCreated = {&Game.Root(), [task] { task->Register(); }}});
    Game.RunUntilSceneIsOpen();
  }

  HeadlessGame Game{{.Level = 25}};
};

TEST_F(LevelWonAnimationTest, ThingsFallIntoTheCrateCoinsFlyAndTheNextLevelComes) {
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1000);
  EXPECT_THAT(Crate(), StartsWith("25<br>"));
  Win({{3, 9}, {4, 6}}, 25);
  EXPECT_THAT(Crate(), StartsWith("25<br>")) << "the things fall into the crate of the won level";
  EXPECT_TRUE(At("Crate/Box/Body/Hard").IsActive());
  EXPECT_EQ(Coins(), "1,000");
  EXPECT_EQ(Things(true), 15);

  Game.Tap(At("PlayButton"));
  EXPECT_FALSE(HeadlessGame::TopDialog<PrelevelDialog>()) << "coins are still to come";
  Game.RunUntil([] { return Things(false) > 0; }, 1);
  Game.RunUntil([] { return Things(true) == 0; }, 2);
  Game.RunUntil([] { return Crate().starts_with("26<br>"); }, 2);
  Game.RunUntil([] { return Coins() == "1,025"; }, 3);
  EXPECT_FALSE(At("Crate/Box/Body/Hard").IsActive());
  EXPECT_THAT(Game.Sounds(), Contains("homepage_crate_land"));
  Game.Tap(At("PlayButton"));
  EXPECT_TRUE(HeadlessGame::TopDialog<PrelevelDialog>());
}

// Never many more than 60, and all kinds among them; what has no look falls unseen.
TEST_F(LevelWonAnimationTest, OfManyThingsAShareFalls) {
  Win({{3, 1}, {4, 50}, {5, 50}}, 0);
  EXPECT_EQ(Things(true), 61);
  Win({{3, 2}, {10001, 4}}, 0);
  EXPECT_EQ(Things(true), 2);
}

TEST_F(LevelWonAnimationTest, TheLastThingShakesTheCoinsOnACrateOfNewThings) {
  ApplicationStateService::Instance().LastShownCrateData->CrateType = HomePageCrateType::PackIntroduction;
  Win({{3, 9}}, 50);
  const SceneObject& coins = At("Crate/Box/Body/Pack/Coins");
  Game.RunUntil([&] { return coins.LocalScale().x > 1.2f; }, 4);
  EXPECT_EQ(Things(true), 0);
}

TEST_F(LevelWonAnimationTest, CoinsThatNobodySawFlyCountAllTheSame) {
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1000);
  Win({{3, 9}}, 25);
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  EXPECT_EQ(Coins(), "1,025");
  EXPECT_THAT(Crate(), StartsWith("26<br>"));
}
}  // namespace
}  // namespace game
