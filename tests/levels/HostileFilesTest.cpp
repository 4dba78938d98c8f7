/*
 * Feeds randomly damaged bytes to the readers of level files, bundles, sheets and item tables, and
 * checks that they either refuse them or return something playable. Damaged makes the bad bytes
 * from sound ones, Write puts them where the game looks for them, and Rounds sets how often this
 * is repeated. Where a sound copy lies next to the damaged one, the game has to end up with a
 * usable level. Where there is none, a refusal is a valid result, and only what was accepted is
 * examined.
 */
#include <RescueLevel/RescueLevelData.pb.h>
#include <gtest/gtest.h>

#include <fstream>

#include "levels/data/FileService.h"
#include "levels/data/LevelDataParserUtil.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelSheet.h"
#include "levels/data/RandomService.h"
#include "tests/levels/dynamic/Bundles.h"
#include "tests/support/LongRuns.h"

// Level files, sheets and tables as nobody would write them. `./check --long` throws some hundred times as many.
namespace game {
namespace {
// 200 rounds in an ordinary run, 50,000 in a long one.
int Rounds() {
  return InLongRuns(50'000, 200);
}

// Bytes as a bad disk, a broken download or a bad person leaves them.
std::string Damaged(std::string bytes, IRandom& random) {
  // The upper bound of Next is exclusive, so this gives 0 up to and including the size. The size
  // itself is a valid position for resize, erase, insert and substr, and it keeps the call valid
  // for empty bytes.
  const auto anywhere = [&] { return size_t(random.Next(0, int(bytes.size()) + 1)); };
  // One to four changes, each made to the result of the one before, so a cut can be followed by an
  // insertion.
  for (int changes = random.Next(1, 5); changes > 0; --changes) {
    const size_t at = anywhere(), length = size_t(random.Next(1, 12));
    switch (random.Next(0, 5)) {
      case 0:
        bytes.resize(at);
        break;
      case 1:
        bytes.erase(at, length);
        break;
      case 2:
        bytes.insert(at, bytes.substr(anywhere(), length));
        break;
      case 3:
        // In protobuf's variable-length numbers a set high bit means that another byte follows. A
        // run of 0xFF therefore makes a number that does not end in time, while 0x7F ends one at
        // once.
        bytes.insert(at, length, char(random.Next(0, 2) ? 0xFF : 0x7F));
        break;
      default:
        // Here a position equal to the size would be past the last byte, so that draw changes
        // nothing.
        if (at < bytes.size()) bytes[at] = char(random.Next());
    }
  }
  return bytes;
}

void Write(const std::filesystem::path& file, const std::string& bytes) {
  std::filesystem::create_directories(file.parent_path());
  std::filesystem::remove(file);  // replacing a file in place makes some disks wait
  // The stream is a temporary and closes at the end of the statement, so the file is complete when
  // the function returns.
  std::ofstream(file, std::ios::binary) << bytes;
}
}  // namespace

TEST(HostileFiles, NeverKeepThePlayerFromALevel) {
  LevelWorld world;
  world.IgnoreErrors();
  LevelPair level = MakeLevel({{6, "", 6, 9}, {0, "red|fruit:2:1", 9, 9}, {0, "toy", 6, 6}});
  // A seed rule is added so that the damage can hit this part of the format too.
  auto& rule = *level.Variant.add_seedrules();
  rule.set_startfailno(1);
  rule.add_seeds(5);
  rule.add_seedweights(2);
  const std::string base = level.Base.SerializeAsString(), variant = level.Variant.SerializeAsString();
  const auto file = [&](const char* folder, int number) {
    return world.Folder() / "content" / folder / LevelDataUtils::GetLevelFileName(7, number);
  };
  // The fallback copy is written once and stays whole. It is the reason why loading may be
  // required to succeed in every round.
  for (const int number : {0, 1}) Write(file("DLCFallbackLevels", number), number == 0 ? base : variant);

  TarvoXorShiftRandom random(int(SeedOf(1)));
  LevelDataService& service = LevelDataService::Instance();
  for (int round = 0; round < Rounds(); ++round) {
    const bool hitsBase = random.Next(0, 3) == 0;
    // Both files are written anew in each round, so damage does not add up, and just one of the
    // two is damaged: the base in about one round of three, otherwise the variant.
    Write(file("Levels", 0), hitsBase ? Damaged(base, random) : base);
    Write(file("Levels", 1), hitsBase ? variant : Damaged(variant, random));
    ASSERT_TRUE(service.LoadLevel(7, true)) << "round " << round;
    int items = 0;
    for (const auto& entry : service.LevelData()->board()) {
      // Groups have type 0 in the files, so a positive type shows that they were resolved to
      // items.
      EXPECT_GT(entry.itemtype(), 0);
      items += entry.count();
    }
    // The sound level has 21 items. A damaged count that was read as a huge number and let through
    // would show here.
    EXPECT_LE(items, 1'100) << "round " << round;
  }
}

// Levels from the server are read in this way before they are stored.
TEST(HostileFiles, BringNoLevelThatCannotBePlayed) {
  LevelWorld world;
  const DynamicLevelUrlConfigData config{"", "", {{1, "a"}, {2, "b"}, {3, "c"}}};
  const std::string bundle = MakeBundle({MakeDynamicLevel(1), MakeDynamicLevel(2), MakeDynamicLevel(3)});
  const std::string zipped = Zipped(bundle, world.Folder());
  TarvoXorShiftRandom random(int(SeedOf(3)));
  int found = 0;
  for (int round = 0; round < Rounds(); ++round) {
    // Odd rounds damage the zipped bundle, even ones the plain bundle.
    const bool isZip = round % 2;
    try {
      // Levels is a member of the temporary that Read returns, and binding it in the loop keeps
      // the whole temporary alive. A std::runtime_error counts as a refusal; an exception of
      // another type leaves the test and fails it.
      for (const auto& level :
           LevelBundleContent::Read(config, Damaged(isZip ? zipped : bundle, random), isZip).Levels) {
        ++found;
        DynamicLevel read;
        ASSERT_TRUE(read.ParseFromString(level.File)) << "round " << round;
        EXPECT_EQ(LevelDataUtils::FindFault(read.base(), read.variants(0)), "") << "round " << round;
      }
    } catch (const std::runtime_error&) {
    }
  }
  // If every round were refused, the checks in the loop would never run and the test would pass
  // without having tested anything.
  EXPECT_GT(found, 0) << "some are still read";
}

// The names of rescue levels come from the server.
TEST(HostileFiles, LieInTheFolderOfRescueLevelsOrNowhere) {
  LevelWorld world;
  for (const char* name : {"", "../gd", "a/b", "a.b", "/a"})
    EXPECT_FALSE(FileService::GetUpdatedRescueLevelPath(name)) << name;
  Data::RescueLevel::RescueLevelData shipped;
  shipped.set_no(3);
  Write(world.Folder() / "content/RescueLevels/Cave-1.rlvl", shipped.SerializeAsString());
  const auto downloaded = *FileService::GetUpdatedRescueLevelPath("Cave-1");
  // The broken download hides a sound shipped level of the same name. Number 3 below can only come
  // from the shipped one, and the broken file must be gone afterwards.
  Write(downloaded, "broken");
  world.ExpectError("is no level");
  const auto level = FileService::LoadRescueLevelData("Cave-1");
  ASSERT_TRUE(level);
  EXPECT_EQ(level->no(), 3);
  EXPECT_FALSE(std::filesystem::exists(downloaded)) << "it would win again";
}

TEST(HostileFiles, AreRefusedOrReadAsSheetsAndTables) {
  LevelWorld world;
  world.IgnoreErrors();
  const std::string sheet =
      "level,name\n0012_00,room,,,,,,6,,,,,,,,,,,,12\n"
      "0012_01,12_1_a,90,0,hard,\"[{\"\"start_try_number\"\":1,\"\"seed_list\"\":[11,[22,3]]}]\",apple,6,,,,,,,,,,,!"
      "food&red:1:2,12\n";
  TarvoXorShiftRandom random(int(SeedOf(2)));
  const LevelPair level = MakeLevel({{0, "red|fruit:2:1", 9, 9}, {0, "toy", 6, 6}});
  for (int round = 0; round < Rounds(); ++round) {
    // The lookup answers with the length of the name, so a damaged item name still gets a number
    // and the rest of the row is read as well.
    const auto read =
        LevelDataParserUtil::ReadLevels(Damaged(sheet, random), [](auto& name) { return int(name.size()); });
    if (read)
      for (const auto& row : read->Rows) EXPECT_LE(row.Data.goals_size(), 6);
    // Here the table is damaged while the level stays whole, and the filter lets every pack in.
    const ItemTags tags(ItemTypeParserUtil::ParseCsvToDictionary(Damaged(LevelWorld::Items, random)),
                        [](auto&) { return true; });
    if (const auto resolved = tags.ResolveItemTags(level.Base, level.Variant, random))
      EXPECT_GE(resolved->Variant.board_size(), 1);
  }
}
}  // namespace game
