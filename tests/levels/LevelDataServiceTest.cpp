/*
 * Checks which level a player gets when LevelDataService loads one, from the choice of the source
 * to the seed. Each test lays out level files as a map from path to bytes and hands it to a
 * LevelWorld before the service is asked. Shipped files are tried before the fallback files, and
 * level 155 is the last resort; the level's name tells which source has served it. Errors on the
 * way are announced with ExpectError before the call that causes them. Further tests address
 * single parts directly: the loaders, the seed rules, the level table and the folders of
 * development levels.
 */
#include "levels/data/LevelDataService.h"

#include <Level.pb.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "analytics/Payload.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/files/Files.h"
#include "levels/data/FileService.h"
#include "levels/data/LevelDataLoader.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelLoader.h"
#include "levels/data/LevelModifierService.h"
#include "levels/data/LevelSeedRuleResolver.h"
#include "levels/dynamic/LevelBundle.h"
#include "tests/levels/LevelWorld.h"

namespace game {
namespace {
// The slash at the end is needed, because file names are appended directly.
constexpr auto Shipped = "Levels/", Fallback = "DLCFallbackLevels/";

using Files = std::map<std::string, std::string>;
// The files of a level whose variants last for so many tries.
Files LevelFiles(const std::string& folder, int number, std::vector<int> eases = {0},
                 const std::vector<LevelEntry>& board = {{6, "", 6, 6}}) {
  LevelPair level = MakeLevel(board);
  Files files = {{folder + LevelDataUtils::GetLevelFileName(number, 0), level.Base.SerializeAsString()}};
  // Variants are numbered from 1, as number 0 is the base. The folder becomes part of the name,
  // for example "Levels/7_1", so that a test can see where a loaded level came from.
  for (int variant = 1; variant <= int(eases.size()); ++variant) {
    level.Variant.set_name(fmt::format("{}{}_{}", folder, number, variant));
    level.Variant.set_ease(eases[size_t(variant - 1)]);
    files[folder + LevelDataUtils::GetLevelFileName(number, variant)] = level.Variant.SerializeAsString();
  }
  return files;
}
Files operator+(Files a, const Files& b) {
  // If both maps have the same path, insert keeps the entry of the left one.
  a.insert(b.begin(), b.end());
  return a;
}
}  // namespace

TEST(LevelData, ComesFromTheShippedFiles) {
  LevelWorld world(LevelFiles(Shipped, 7, {0}, {{6, "", 6, 6}, {0, "food", 3, 3}}));
  LevelDataService& service = LevelDataService::Instance();
  // Analytics can ask before any level is loaded and then get level 0 and a name that says so.
  EXPECT_EQ(service.GetLevelInfoForAnalytics().Text(), R"({"level_no":0,"level_name":"NOT_LOADED","seed":0})");
  ASSERT_TRUE(service.LoadLevel(7, true));
  EXPECT_EQ(service.LoadedLevelIndex(), 7);
  EXPECT_EQ(service.GetLevelInfoForAnalytics().Text(), R"({"level_no":7,"level_name":"Levels/7_1","seed":1926})");
  EXPECT_GT(service.LevelData()->board(1).itemtype(), 0) << "a group must have become an item";
}

TEST(LevelData, IsChangedForThePlayer) {
  LevelWorld world(LevelFiles(Shipped, 7));
  // Must come before LoadLevel, which applies the change while it loads. The 20 extra seconds are
  // part of the 120 expected below.
  LevelModifierService::Instance().ConsumeLevelModificationData(7, 20, LevelModifierReason::WelcomeBack, 0, 0);
  ASSERT_TRUE(LevelDataService::Instance().LoadLevel(7, true));
  EXPECT_EQ(LevelDataService::Instance().LevelData()->duration(), 120);
}

TEST(LevelData, StaysWithTheFallbackThatServedIt) {
  const Files shipped = LevelFiles(Shipped, 7);
  LevelWorld world(LevelFiles(Fallback, 7));
  // One failure of the shipped files is announced for two loads: the second load goes straight to
  // the fallback.
  world.ExpectError("Can't load base level in level 7!");
  world.ExpectError("Failed to load level 7");
  LevelDataService& service = LevelDataService::Instance();
  ASSERT_TRUE(service.LoadLevel(7, true));
  EXPECT_EQ(service.LevelData()->name(), "DLCFallbackLevels/7_1");
  // From here on the shipped files are there and sound, and would win if the service started its
  // search anew.
  for (const auto& [path, content] : shipped) WriteFile(world.Folder() / "content" / path, content);
  ASSERT_TRUE(service.LoadLevel(7, true));
  EXPECT_EQ(service.LevelData()->name(), "DLCFallbackLevels/7_1") << "a level must not change while it is tried again";
}

// Break changes the shipped files of level 7 in memory, and Errors are parts of the messages that
// loading them must cause.
struct BrokenLevel {
  const char* Name;
  std::function<void(Files&)> Break;
  std::vector<const char*> Errors;
};
class Broken : public testing::TestWithParam<BrokenLevel> {};

TEST_P(Broken, GivesWayToTheNextLoader) {
  Files shipped = LevelFiles(Shipped, 7);
  // The damage is done before the fallback files are added, so these stay whole and can serve the
  // level.
  GetParam().Break(shipped);
  LevelWorld world(shipped + LevelFiles(Fallback, 7));
  for (const char* error : GetParam().Errors) world.ExpectError(error);
  ASSERT_TRUE(LevelDataService::Instance().LoadLevel(7, true));
  EXPECT_EQ(LevelDataService::Instance().LevelData()->name(), "DLCFallbackLevels/7_1");
}

constexpr auto BaseFile = "Levels/Level0007_00.lvl", VariantFile = "Levels/Level0007_01.lvl";
// Makes base and variant anew from the same board, so their sizes still fit together and the level
// is refused for what is on the board.
void ReplaceBoard(Files& files, const std::vector<LevelEntry>& board) {
  for (const auto& [path, content] : LevelFiles(Shipped, 7, {0}, board)) files[path] = content;
}
// Cut shortens the variant, so the base is still read and the error names 7_01. Oversized appends
// as many bytes as are allowed in all, which is too much whatever the file held before. OtherSizes
// takes the base of an empty board, with no size for the variant's one entry. Hostile asks for a
// count just below the largest int, so careless sums would overflow. NoLastVariant leaves only
// files of level 8, so not even the base of level 7 is found. EmptyGroup has count 0, resolves to
// type -1 and is refused for that.
INSTANTIATE_TEST_SUITE_P(
    , Broken,
    testing::Values(BrokenLevel{"Cut",
                                [](Files& files) { files[VariantFile].resize(files[VariantFile].size() - 2); },
                                {"is no level", "Can't load level 7_01!", "Failed to load level 7"}},
                    BrokenLevel{"Empty",
                                [](Files& files) { files[BaseFile].clear(); },
                                {"Can't load base level in level 7!", "Failed to load level 7"}},
                    BrokenLevel{"Oversized",
                                [](Files& files) { files[BaseFile].append(LevelBundleContent::MostBytes, '\x08'); },
                                {"is no level", "Can't load base level in level 7!", "Failed to load level 7"}},
                    BrokenLevel{"OtherSizes",
                                [](Files& files) { files[BaseFile] = LevelFiles(Shipped, 7, {0}, {})[BaseFile]; },
                                {"1 board entries for 0 sizes"}},
                    BrokenLevel{"Hostile",
                                [](Files& files) { ReplaceBoard(files, {{0, "food", 2'000'000'000, 3}}); },
                                {"more than 1000 items"}},
                    BrokenLevel{"NoLastVariant",
                                [](Files& files) { files = LevelFiles(Shipped, 8, {0}); },
                                {"Can't load base level in level 7!", "Failed to load level 7"}},
                    BrokenLevel{"UnknownItem",
                                [](Files& files) { ReplaceBoard(files, {{-2, "", 3, 3}}); },
                                {"Item type: -2 is not valid!", "is not successful"}},
                    BrokenLevel{"EmptyGroup",
                                [](Files& files) { ReplaceBoard(files, {{6, "", 3, 3}, {0, "food", 0, 3}}); },
                                {"Item type: -1 is not valid!", "is not successful"}},
                    BrokenLevel{"NothingInGroup",
                                [](Files& files) { ReplaceBoard(files, {{0, "food&blue", 3, 3}}); },
                                {"too few items", "is not successful"}}),
    [](const auto& info) { return info.param.Name; });

TEST(LevelData, EndsWithTheLastResort) {
  LevelWorld world(LevelFiles(Shipped, 155));
  LevelDataService& service = LevelDataService::Instance();
  // Both the shipped and the fallback files fail for level 9 before level 155 is tried.
  for (int i = 0; i < 2; ++i) {
    world.ExpectError("Can't load base level");
    world.ExpectError("Failed to load level 9");
  }
  ASSERT_TRUE(service.LoadLevel(9, true));
  EXPECT_EQ(service.LoadedLevelIndex(), 155);

  std::filesystem::remove_all(world.Folder() / "content/Levels");
  // One failure more than before, since the files of the last resort are gone as well. The third
  // message names another level, so the number is left out.
  for (int i = 0; i < 3; ++i) {
    world.ExpectError("Can't load base level");
    world.ExpectError("Failed to load level");
  }
  EXPECT_FALSE(service.LoadLevel(9, true));
  // Needs the successful load above: a failed load returns false and leaves the level data
  // untouched.
  EXPECT_EQ(service.LevelData()->name(), "Levels/155_1") << "what was loaded before stays";
}

TEST(LevelData, GetsEasierWithTheTries) {
  // The variants of level 7 last for 2 tries, 3 tries and without end. Level 8 has a single
  // variant for one try.
  LevelWorld world(LevelFiles(Shipped, 7, {2, 3, 0}) + LevelFiles(Shipped, 8, {1}));
  std::string tries;
  for (const int failCount : {0, 1, 2, 4, 5, 10}) {
    DefaultLevelDataLoader loader(7);
    EXPECT_TRUE(loader.Load(failCount));
    tries += fmt::format("{}:{}/{} ", failCount, loader.EaseStage, loader.FailCountPerEaseStage);
  }
  // Each part is fails:stage/try within the stage. Fails 0 and 1 use up the first variant and 2 to
  // 4 the second. From 5 on the third one stays, so 10 fails are its sixth try.
  EXPECT_EQ(tries, "0:1/1 1:1/2 2:2/1 4:2/3 5:3/1 10:3/6 ");

  world.ExpectError("Default Level Data Loader - Can't load level 8_02!");
  EXPECT_FALSE(DefaultLevelDataLoader(8).Load(1)) << "no variant lasts for the second try";
}

TEST(LevelData, MayComeInOneDownloadedFile) {
  LevelWorld world;
  DynamicLevel level;
  const LevelPair pair = MakeLevel({{6, "", 6, 6}});
  *level.mutable_base() = pair.Base;
  // The first variant lasts for one try and the second without end, so 3 fails lead to stage 2.
  for (const int ease : {1, 0}) {
    *level.add_variants() = pair.Variant;
    // The last element is the variant that was added in the line before.
    level.mutable_variants()->rbegin()->set_ease(ease);
  }
  const auto file = FileService::GetDynamicLevelsFolder() / "Level0007.lvl";
  WriteFile(file, level.SerializeAsString());
  DynamicLevelDataLoader loader(7);
  ASSERT_TRUE(loader.Load(3));
  EXPECT_EQ(loader.EaseStage, 2);

  // Cut off after 20 bytes, the file no longer parses. A new loader is used, so nothing read
  // before can help.
  WriteFile(file, level.SerializeAsString().substr(0, 20));
  world.ExpectError("is no level");
  world.ExpectError("Dynamic Level Data Loader - Can't load base level in level 7!");
  EXPECT_FALSE(DynamicLevelDataLoader(7).Load(0));
}

TEST(LevelData, TeachesTheSuperBallAgainAfterALoss) {
  // With an empty folder the names become "1_1" and the keys plain file names, which are then put
  // under the Super Ball's paths.
  Files lesson = LevelFiles("", 1);
  Files replaced = LevelFiles(Shipped, 7);
  LevelPair level = MakeLevel({{6, "", 6, 6}});
  level.Variant.set_difficulty(2);
  // Replaces only the variant. The base from LevelFiles still fits, as both are made from the same
  // board.
  replaced["Levels/Level0007_01.lvl"] = level.Variant.SerializeAsString();
  LevelWorld world(replaced + Files{{"Levels/SuperBall/SuperBallLevel_0.lvl", lesson["Level0001_00.lvl"]},
                                    {"Levels/SuperBall/SuperBallLevel_1.lvl", lesson["Level0001_01.lvl"]}});
  LevelDataService& service = LevelDataService::Instance();
  // Records that the lesson was loaded in place of level 7. Loading level 7 once more must
  // therefore give the lesson and not the shipped level.
  UserPropertiesDao::Instance().LoadedSuperBallTutorialLevel.Set(7);
  ASSERT_TRUE(service.LoadLevel(7, true));
  EXPECT_EQ(service.LevelData()->name(), "1_1");
  EXPECT_EQ(service.LevelData()->difficulty(), 2) << "it counts like the level in whose place it is played";
}

TEST(LevelSeed, FollowsTheTriesOrTheRules) {
  LevelWorld world;
  LevelData level;
  const auto seeds = [&](std::vector<int> tries) {
    std::vector<int> drawn;
    for (const int tryNo : tries) drawn.push_back(LevelSeedRuleResolver::CalculateSeedBySeedRule(level, tryNo, 1, 0));
    return drawn;
  };
  // Without rules the seed is 963 * (try % 10 + 1): try 1 gives 1926, try 9 gives 9630, try 10
  // gives 963, and try 11 starts over with 1926.
  EXPECT_THAT(seeds({1, 9, 10, 11}), testing::ElementsAre(1926, 9630, 963, 1926));

  // Seeds and weights belong together by position, so both lists need the same length.
  const auto addRule = [&](int start, int selection, std::vector<int> list, std::vector<int> weights) {
    auto& rule = *level.add_seedrules();
    rule.set_startfailno(start);
    rule.set_seedselection(selection);
    rule.mutable_seeds()->Assign(list.begin(), list.end());
    rule.mutable_seedweights()->Assign(weights.begin(), weights.end());
  };
  // With selection 1 the seeds are taken in turn, so tries 2 to 5 give 5, 6, 7 and 5 again.
  addRule(2, 1, {5, 6, 7}, {1, 1, 1});
  // Takes over from try 6. Selection 0 goes by weight, and as 8 has weight 0, only 9 can be drawn.
  addRule(6, 0, {8, 9}, {0, 4});
  EXPECT_THAT(seeds({2, 3, 4, 5, 6}), testing::ElementsAre(5, 6, 7, 5, 9));
  EXPECT_THAT(seeds({1}), testing::ElementsAre(963)) << "before the first rule";
}

TEST(LevelTable, NamesTheFilesOfLaterLevels) {
  Files files;
  std::string table = "level,file\n";
  // Maps levels 9251 to 9260 to files 101 to 110. The blank after the comma and the Windows line
  // ends must not disturb the reading.
  for (int i = 1; i <= 10; ++i) table += fmt::format("{}, {}\r\n", 9250 + i, 100 + i);
  // Three bad rows follow: an index that is no number, a level that is already listed, and a
  // target that is no number. Each is reported, and the good rows still count.
  LevelWorld world({{"Datasets/LevelTable.csv", table + "x,1\n9252,7\n9261,y"}});
  for (const char* error : {"Level index error!", "Duplicate level index!", "Level target error!"})
    world.ExpectError(error);
  LevelDataService& service = LevelDataService::Instance();
  std::string numbers;
  for (const int level : {-1, 155, 9250, 9251, 9260, 9261, 9275})
    numbers += fmt::format("{} ", service.GetLevelDataNo(level));
  // Levels before the table keep their own number. Behind its end the ten rows repeat: 9275 is 24
  // after 9251, and 24 % 10 = 4 gives 105.
  EXPECT_EQ(numbers, "-1 155 9250 101 110 101 105 ");

  // An empty table, a target of 0 and a gap between levels each spoil the table as a whole. The
  // one read before is not used any longer either, as 9251 now gives 1251 instead of 101.
  for (const char* broken : {"", "level,file\n9251,0", "level,file\n9300,5\n9400,6"}) {
    world.ExpectError("Level table is corrupted!");
    service.LoadLevelTable(broken);
    EXPECT_EQ(service.GetLevelDataNo(9251), 1251) << "a level must stay the same until the table is mended";
  }
}

TEST(DevLevels, LieInThePlayersFolder) {
  LevelWorld world({});
  const LevelPair level = MakeLevel({{6, "", 6, 6}});
  // Content is generic because base and variant are different message types.
  const auto put = [&](const char* file, const auto& content) {
    WriteFile(world.Folder() / "data/Levels/DevLevels" / file, content.SerializeAsString());
  };
  // Asked before any file is written: a missing level is reported by the result.
  EXPECT_FALSE(FileService::LoadDevLevelData(12, 2));
  put("Level0012_00.lvl", level.Base);
  put("Level0012_02.lvl", level.Variant);
  put("SuperBall/SuperBallLevel_0.lvl", level.Base);
  put("SuperBall/SuperBallLevel_1.lvl", level.Variant);
  put("Marketing/Level0012_01.lvl", level.Variant);
  EXPECT_TRUE(FileService::LoadBaseDevLevelData(12));
  EXPECT_TRUE(FileService::LoadDevLevelData(12, 2));
  EXPECT_TRUE(FileService::LoadBaseDevSuperBallLevelData());
  EXPECT_TRUE(FileService::LoadDevSuperBallLevelData());
  EXPECT_TRUE(FileService::LoadMarketingLevel(12));
}

TEST(FallbackLevels, ServeAllLevelsInTwoStages) {
  std::string numbers;
  for (const int level : {1, 500, 501, 2000, 2001, 2500, 2501})
    numbers += fmt::format("{} ", ItemDlcFallbackLevelLoader::GetFallbackLevelNo(level));
  // Up to level 2000 the fallback levels 1 to 500 repeat, so 501 gives 1 and 2000 gives 500. After
  // that 501 to 1000 repeat, so 2001 and 2501 both give 501.
  EXPECT_EQ(numbers, "1 500 1 500 501 1000 501 ");
}
}  // namespace game
