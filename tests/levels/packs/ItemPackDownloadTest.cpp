/*
 * Checks in which order item packs are downloaded and that their things can then be used. The
 * order is a plain calculation from two numbers. The other test runs a game against a content
 * server, loads a thing that has to be downloaded, then opens the main scene and looks at the rows
 * of its packs.
 */
#include <gmock/gmock.h>

#include "engine/device/Device.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "mainscene/journey/ItemPackEntry.h"
#include "tests/assets/content/Downloads.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(ItemPackDownload, BringsWhatThePlayerHasBeforeWhatHeWillGet) {
  const auto order = ItemPackAssetManagementService::DownloadOrder;
  // From 0 it goes down to -1 and then up to 3, no further, although the second number would allow
  // more.
  EXPECT_THAT(order(0, 10), ElementsAre(0, -1, 1, 2, 3));
  EXPECT_THAT(order(2, 5), ElementsAre(2, 1, 0, -1, 3)) << "the last one only when it is due";
  EXPECT_THAT(order(3, 3), ElementsAre(2, 1, 0, -1)) << "he has them all";
  EXPECT_EQ(order(14, 30).back(), 15);
}

// The player has the first pack of the list, whose things are not a part of the game that he has installed.
TEST(ItemPackDownload, ThingsOfAPackLieOnTheBoardAndOnItsPage) {
  constexpr int lighthouse = 66;
  ContentServer server;
  LevelGame game({.Level = 250, .Files = server.Files(), .HasDownloads = true}, {.Goals = {{'a', 3}}, .Others = {}});
  StepwiseResult<std::shared_ptr<MatchItemData>> data;
  const auto load = Routines::Instance().Start(ItemService::Instance().GetItemData(lighthouse, data));
  // Loading is a routine that moves only while the game runs, and its result is read after it has
  // ended.
  game.RunUntil([&] { return !load.IsRunning(); });
  ASSERT_TRUE(data.Result());
  EXPECT_TRUE(data.Result()->RenderMesh);

  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(1.5);
  // Pack 1 is downloaded ahead of time. Its row is still among the three locked ones below.
  EXPECT_THAT(ItemPackAssetManagementService::GetDownloadedPackIndices(), ElementsAre(-1, 0, 1));
  std::vector<std::string> rows;
  for (const auto* row : game.Root().GetAllInTree<ItemPackEntry>()) rows.push_back(row->Object().Name());
  EXPECT_THAT(rows, testing::UnorderedElementsAre("ItemPackLocked", "ItemPackLocked", "ItemPackLocked", "ItemPack0",
                                                  "ItemPack-1"));
}
}  // namespace
}  // namespace game
