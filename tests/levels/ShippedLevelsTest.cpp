#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdio.h>

#include <array>

#include "database/dao/UserPropertiesDao.h"
#include "engine/files/Files.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataLoader.h"
#include "levels/data/LevelDataResolver.h"
#include "levels/data/LevelDataService.h"
#include "levels/packs/PackJourneyService.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
// What the level tool prints, and whether it has succeeded.
std::pair<std::string, bool> PlayAll(const std::string& sheet = "") {
  FILE* tool = popen(("'" + std::string(CONTENT_MADE) + "/../levels' --play " + sheet + " 2>&1").c_str(), "r");
  std::string printed;
  std::array<char, 4096> part;
  while (const size_t read = fread(part.data(), 1, part.size(), tool)) printed.append(part.data(), read);
  return {printed, pclose(tool) == 0};
}
}  // namespace

TEST(ShippedLevels, CanBeWonButNotByChance) {
  const auto [report, isFine] = PlayAll();
  EXPECT_TRUE(isFine) << report;
}

TEST(ShippedLevels, AreLoadedForEveryTry) {
  GameWorld world({ServiceScopeType::ApplicationScope, ServiceScopeType::UserDataScope}, {},
                  {.Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ItemTypeService::Instance().Initialize();
  ItemTagService::Instance().Initialize();
  LevelDataService& service = LevelDataService::Instance();
  for (int level = 1; level <= 1000; level += level < 200 ? 1 : 20) {
    ASSERT_TRUE(service.LoadLevel(level, true));
    EXPECT_EQ(service.LoadedLevelIndex(), level);
    DefaultLevelDataLoader loader(level);
    for (int failCount = 0; failCount < 10; ++failCount) {
      ASSERT_TRUE(loader.Load(failCount));
      service.OnSeedChanged(963 * (failCount + 1));
      EXPECT_TRUE(LevelDataResolver::ResolveLevelData(loader.Level, level));
    }
  }
  EXPECT_TRUE(SuperBallTutorialLevelDataLoader(1).Load(0));
  for (const int level : {1001, 2500, LevelDataService::ClientLevelFileCount}) {
    ASSERT_TRUE(service.LoadLevel(level, true));
    EXPECT_EQ(LevelLoaderType(UserPropertiesDao::Instance().LastLoadedLevelLoaderType()), LevelLoaderType::Default);
  }
  // Players who have downloaded no pack get these levels.
  for (int level = 1; level <= 1000; level += 9) {
    ItemDlcFallbackLevelDataLoader standIn(level);
    ASSERT_TRUE(standIn.Load(0));
    for (const auto* entries : {&standIn.Level.Variant.goals(), &standIn.Level.Variant.board()})
      for (const auto& entry : *entries)
        if (entry.itemtype() != ItemTypeService::GroupItemIndex)
          ASSERT_EQ(ItemTypeService::Instance().GetAllItemData().GetByKey(entry.itemtype()).Tags[0],
                    PackJourneyService::FirstPackTag)
              << level;
  }
}

TEST(ShippedLevels, AreToldFromThoseNotWorthPlaying) {
  World world;
  const auto sheet = world.Folder() / "bad.csv";
  engine::WriteFile(sheet,
                    "level\n1_0,room,,,,,,30,,,,,,,,,,,,30\n1_1,1_1_plain,150,0,,,Hammer,30,,,,,,,,,,,Duck,30\n"
                    "2_0,room,,,,,,30,,,,,,,,,,,,30\n2_1,2_1_short,5,0,,,Hammer,30,,,,,,,,,,,Duck,30\n");
  const auto [report, isFine] = PlayAll(sheet);
  EXPECT_FALSE(isFine);
  EXPECT_THAT(report, testing::ContainsRegex("1_1_plain .* is won by chance\n2_1_short .* cannot be won"));
  engine::WriteFile(sheet,
                    "level\n1_0,room,,,,,,30,,,,,,,,,,,,30\n1_1,1_1_k\xfc"
                    "che,150,0,,,Hammer,30,,,,,,,,,,,Duck,30\n");
  EXPECT_THAT(PlayAll(sheet).first, testing::HasSubstr("line 3 has letters that are not in UTF-8"));
}
}  // namespace game
