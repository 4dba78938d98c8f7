// A game that ships only the lesson's pictures, and a server that has the others.
#include <gmock/gmock.h>

#include "modes/rescue/feature/RescueAssetManagementService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/abtest/AbTests.h"
#include "tests/assets/content/Downloads.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
bool IsThere(RescueLevelLayoutType layout) {
  return RescueAssetManagementService::AreAssetsDownloaded(layout, "RescueLevel_0001");
}
void ReopenHome(HeadlessGame& game, int level) {
  InventoryService::Instance().SetCurrentLevel(level);
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
}

TEST(RescueDownload, ComesBeforeItsLevelAndGoesBehindIt) {
  const ContentServer server;
  HeadlessGame game({.Level = 18, .Files = server.Files(), .HasDownloads = true});
  InventoryService::Instance().SetItemAmount(InventoryType::HasSeenRescueTutorialLevel, 1);
  game.RunUntil([] { return IsThere(RescueLevelLayoutType::ArcWall); });
  EXPECT_FALSE(IsThere(RescueLevelLayoutType::Atlas)) << "that one is far away";
  ReceiveTests({Assign(1, "rescue-level", R"({"is_available": 1, "rescue_level_download_threshold": 5,
                                              "levels": [{"level": 20, "level_name": "RescueLevel_0004"}]})")});
  game.RunUntil([] { return IsThere(RescueLevelLayoutType::Atlas); });
  EXPECT_TRUE(IsThere(RescueLevelLayoutType::ArcWall)) << "it is needed again when the test ends";
  ReceiveTests({});
  ReopenHome(game, 22);
  ASSERT_TRUE(RescueFeatureService::Instance().IsRescueLevelReadyForCurrentLevel());
  Scenes::Instance().OpenRescueGameplayScene();
  game.RunUntilSceneIsOpen();
  ASSERT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::RescueGameplayScene);
  EXPECT_EQ(RescueGameManager::Instance().State(), RescueGameState::Playing);

  ReopenHome(game, 84);
  EXPECT_FALSE(RescueFeatureService::Instance().IsRescueLevelReadyForCurrentLevel()) << "its pictures are late";
  EXPECT_FALSE(RescueFeatureService::Instance().HasPendingRescueLevelForCurrentLevel()) << "this phone has given it up";
  EXPECT_NE(InventoryService::Instance().GetItemAmount(InventoryType::LastCompletedRescueLevel), 84)
      << "the server would take it from all phones, and believe that this one was played last";
  EXPECT_FALSE(IsThere(RescueLevelLayoutType::ArcWall)) << "it takes room for nothing";
}

TEST(RescueDownload, IsNotNeededForTheLesson) {
  const ContentServer server;  // the game asks it from home on, but the level is there at once
  const HeadlessGame game({.Level = 8, .Files = server.Files(), .HasDownloads = true});
  EXPECT_TRUE(RescueFeatureService::Instance().IsRescueLevelReadyForCurrentLevel());
  EXPECT_EQ(RescueLevelDataService::Instance().LoadedRescueLevelName(), RescueLevelDataUtils::RescueTutorialLevelName);
}
}  // namespace
}  // namespace game
