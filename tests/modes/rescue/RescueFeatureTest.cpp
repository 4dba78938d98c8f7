// When a rescue level comes, and what the home screen makes of it.
#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "database/dao/InventoryDao.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/home/RescuePrelevelDialog.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Kills.h"

namespace game {
namespace {
constexpr auto Document = R"({"is_available": 1, "rescue_level_download_threshold": 5,
  "levels": [{"level": 10, "level_name": "a"}],
  "loop_levels": [{"level": 35, "level_name": "c"}, {"level": 30, "level_name": "b"}],
  "level_rewards": [{"layout_type": "wall bridge", "from": 1, "to": 50, "rewards": {"reward_type": 2, "amount": 7}}]})";

TEST(RescueFeatureData, SaysWhichLevelComesWhen) {
  GameStart start{.Level = 12};
  const HeadlessGame game(start);
  const RescueFeatureData data(Document);
  const std::pair<int, std::string> expected[] = {{9, ""},   {10, "a"}, {29, ""}, {30, "b"},
                                                  {35, "c"}, {55, "b"}, {57, ""}, {60, "c"}};
  for (const auto& [level, name] : expected) {
    const auto* found = data.TryGetRescueLevelAt(level);
    EXPECT_EQ(found ? found->LevelName : "", name) << level;
  }
  EXPECT_EQ(data.TryGetReward(RescueLevelLayoutType::WallBridge, 50)->Amount, 7);
  EXPECT_FALSE(data.TryGetReward(RescueLevelLayoutType::WallBridge, 51));
  EXPECT_FALSE(data.TryGetReward(RescueLevelLayoutType::S, 5));
  for (const char* broken : {"", "[]", "7", R"({"is_available": true, "levels": [{"level": 10}]})",
                             R"({"levels": {"level": 10}, "loop_levels": 3, "level_rewards": [null, 4]})",
                             R"({"is_available": 1, "levels": [{"level": 3}],
                                 "loop_levels": [{"level": -2147483648}, {"level": 30}]})"})
    EXPECT_FALSE(RescueFeatureData(broken).TryGetRescueLevelAt(10)) << broken;
}

class ARescueAtHome : public testing::Test, protected HeadlessGame {
 protected:
  using HeadlessGame::Run;
  static constexpr int Level = 8;
  ARescueAtHome() : HeadlessGame({.Level = Level}) {
    Run(1.5);
    button = MainSceneUI::Instance().HomePage().Object().GetInTree<RescueLevelPlayButtonContainer>(false);
  }
  // Opens the dialog as events do that send the player to his next level.
  void OpenDialog() {
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
    Run(1);
    ASSERT_TRUE(TopDialog<RescuePrelevelDialog>());
  }
  Ref<RescueLevelPlayButtonContainer> button;
};

TEST_F(ARescueAtHome, IsPlayedAndPaidOnce) {
  ASSERT_TRUE(button);
  OpenDialog();
  const auto coins = InventoryService::Instance().GetItemAmount(InventoryType::Coin);
  TapInDialog("Content/Play");
  RunUntilSceneIsOpen();
  ASSERT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::RescueGameplayScene);
  RescuePlayer player(0.1f, 0);
  const auto state = [] { return RescueGameManager::Instance().State(); };
  const auto isWon = [&] {
    player.Step();
    return state() == RescueGameState::Winning;
  };
  const Kills kills(Engine().Options().Data, [&] { RunUntil(isWon, 120); });
  kills.ForEach(fmt::format("ud.lvl{}", GeneralDao::Instance().CurrentUserId()).c_str(), [&](DatabaseService& left) {
    InventoryDao inventory;
    inventory.Open(left);
    EXPECT_EQ(inventory.GetInventoryAmount(InventoryType::LastCompletedRescueLevel), Level) << "it would come again";
    EXPECT_THAT(inventory.GetInventoryAmount(InventoryType::Coin) - coins, testing::AnyOf(0, 50));
  });
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Coin), coins + 50) << "before the door opens";
  RunUntil([] { return Scenes::Instance().SceneChangeInProgress(); });
  RunUntilSceneIsOpen();
  Run(4);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), Level);
  EXPECT_FALSE(MainSceneUI::Instance().HomePage().Object().GetInTree<RescueLevelPlayButtonContainer>(false));
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Coin), coins + 50);

  // Another phone was faster, and all this is undone.
  InventoryService::Instance().SetItemAmount(InventoryType::LastCompletedRescueLevel, 0);
  EXPECT_TRUE(RescueFeatureService::Instance().TryLoadRescueLevel());
  EXPECT_TRUE(RescueFeatureService::Instance().TryGetCurrentReward());
}

TEST_F(ARescueAtHome, IsSkippedForGood) {
  ASSERT_TRUE(button);
  OpenDialog();
  TapInDialog("Content/Skip");
  Run(2);
  EXPECT_FALSE(button);
  EXPECT_TRUE(MainSceneUI::Instance().HomePage().PlayButton().Object().IsActiveInTree());
  EXPECT_EQ(NextLevel::Pending(), LevelKind::Match);
}
}  // namespace
}  // namespace game
