/*
 * Checks how a level sheet in CSV form becomes the binary level files, and that a faulty sheet is
 * refused as a whole. Row, Base and Variant build sheet lines with the right number of cells, so
 * that a test spells out only the cells it is about. The sheet goes through ParseLevels or
 * ParseSuperBallTutorialLevel into the folder of the test's World, and Read fetches the written
 * files from there. A level needs a base row, which holds the largest sizes, and variant rows,
 * whose counts must fit into these.
 */
#include "levels/data/LevelDataParserUtil.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "foundation/Namespace.h"
#include "levels/data/LevelSheet.h"
#include "tests/support/World.h"

namespace game {
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// Knows two items and answers -2 for any other name.
int Lookup(const std::string& name) {
  return name == "apple" ? 5 : name == "drum" ? 6 : -2;
}

// One row of a sheet: its first six cells, then pairs of names and counts.
std::string Row(const std::string& start, const std::string& goals, const std::string& board) {
  // Fills up with empty cells: "apple,6" has one comma, so 12 wanted cells take 10 more. The cells
  // must not exceed the wanted number, or the unsigned subtraction wraps around.
  const auto padded = [](const std::string& cells, size_t wanted) {
    const size_t commas = size_t(std::count(cells.begin(), cells.end(), ','));
    return cells + std::string(wanted - 1 - commas, ',');
  };
  // 6 + 12 + 40 cells: six pairs for the goals and twenty for the board.
  return start + "," + padded(goals, 12) + "," + padded(board, 40) + "\r\n";
}
// In a base row the number after an item is its largest size, not a count.
std::string Base(const std::string& name, const std::string& goals = "apple,6", const std::string& board = "drum,12") {
  return Row(name + ",base,,,,", goals, board);
}
const std::string Header = "level,name,...\r\n";

template <class Message>
Message Read(const World& world, const std::string& file) {
  Message message;
  // A missing file must fail here. An empty string would parse as an empty message, whereas "none"
  // is no valid message, since its first byte holds a wire type that protobuf does not have.
  EXPECT_TRUE(message.ParseFromString(ReadFile(world.Folder() / file).value_or("none")));
  return message;
}
}  // namespace

TEST(LevelSheet, BecomesLevelFiles) {
  World world;
  // The minus sign of -12 is kept in the number but not in the file name, which is Level0012. The
  // second variant has ease 0 and so lasts for all further tries, without which the sheet would be
  // refused.
  const std::string sheet = Header + Base("-12_00", "apple,6", "drum,12,group,9") +
                            Row(R"(-12_01,12_1_first,90,3,hard,"[{""start_try_number"":1,""seed_list"":[11,[22,3]]}]")",
                                "apple,1", "drum,1,!food&red,9") +
                            ",,a row without a name is a remark\r\n" +
                            Row("-12_02,12_2_later,120,0,,", "apple,6", "drum,12,!food|red:2:1,6");
  EXPECT_EQ(LevelDataParserUtil::ParseLevels(sheet, world.Folder(), Lookup), -12);

  const auto base = Read<LevelBaseData>(world, "Level0012_00.lvl");
  EXPECT_EQ(base.no(), -12);
  EXPECT_THAT(base.goalmaxsizes(), ElementsAre(6));
  EXPECT_THAT(base.boardmaxsizes(), ElementsAre(12, 9));

  // One apple as a goal becomes 3, a whole match, but one drum on the board stays 1. "!food&red"
  // is stored as a group, without an item type. In the seed list a bare 11 gets weight 1, and
  // [22,3] is seed 22 with weight 3.
  EXPECT_EQ(Read<LevelData>(world, "Level0012_01.lvl").ShortDebugString(),
            R"(No: -12 Name: "12_1_first" Duration: 90 Ease: 3 Difficulty: 1 Goals { ItemType: 5 Count: 3 } )"
            R"(Board { ItemType: 6 Count: 1 } Board { Count: 9 Data: "food&red" } )"
            R"(SeedRules { StartFailNo: 1 Seeds: 11 Seeds: 22 SeedWeights: 1 SeedWeights: 3 })");
  EXPECT_EQ(Read<LevelData>(world, "Level0012_02.lvl").duration(), 120);
}

TEST(LevelSheet, OfTheSuperBallHasOneLevel) {
  World world;
  const std::string sheet = Header + Base("ball_0") + Row("ball_1,ball,90,0,,", "apple,3", "drum,12");
  EXPECT_TRUE(LevelDataParserUtil::ParseSuperBallTutorialLevel(sheet, world.Folder(), Lookup));
  // The names in the sheet hold no level number, so both files get the largest int.
  EXPECT_EQ(Read<LevelBaseData>(world, "SuperBallLevel_0.lvl").no(), 2147483647);
  EXPECT_EQ(Read<LevelData>(world, "SuperBallLevel_1.lvl").no(), 2147483647);
}

// Rows are put behind a sound level, and Error is a part of the message that they must cause.
struct RefusedSheet {
  const char* Name;
  std::string Rows;
  const char* Error;
};
class Refused : public testing::TestWithParam<RefusedSheet> {};

TEST_P(Refused, LeavesNoFileBehind) {
  World world;
  world.ExpectError(GetParam().Error);
  const std::string sound = Base("0001_00") + Row("0001_01,one,90,0,,", "apple,3", "drum,12");
  EXPECT_FALSE(LevelDataParserUtil::ParseLevels(Header + sound + GetParam().Rows, world.Folder(), Lookup));
  // Level 1 is sound and comes first in the sheet, yet it must not be written either: files appear
  // only if the whole sheet is accepted.
  EXPECT_EQ(ReadFile(world.Folder() / "Level0001_00.lvl"), std::nullopt);
}

// The cells are duration, ease, difficulty and seeds, so "90,0,," leaves the last two empty. The
// base row allows 6 apples and 12 drums, which is why 9 apples or 15 drums are too many.
std::string Variant(const std::string& cells, const std::string& goals = "apple,3",
                    const std::string& board = "drum,12") {
  return Base("0002_00") + Row("0002_01,two," + cells, goals, board);
}
// The rules stand in one quoted cell, so the caller has to double the quotes inside them, as CSV
// wants it.
std::string WithSeeds(const std::string& rules, const std::string& ease = "0") {
  return Variant("90," + ease + ",,\"" + rules + "\"");
}

// Ease is the number of tries that a variant lasts. In NoLastVariant the only one lasts for 2
// tries and nothing follows; in SeedsBeyondEase a rule starts with try 3 of such a variant and
// could never apply.
INSTANTIATE_TEST_SUITE_P(
    , Refused,
    testing::Values(
        RefusedSheet{"NoNumber", Base("two_00"), "Can't parse level two_00! Error: 'two' is no number"},
        RefusedSheet{"NoVariantNumber", Base("0002"), "Can't parse level 0002! Error: no variant is given"},
        RefusedSheet{"SizeNotInThrees", Base("0002_00", "apple,7"), "Unexpected base goal count!"},
        RefusedSheet{"SizeTooSmall", Base("0002_00", "apple,6", "drum,0"), "Unexpected base board count!"},
        RefusedSheet{"NoDuration", Variant(",0,,"), "Can't parse level 0002_01!"},
        RefusedSheet{"OtherColumns", Variant("90,0,,", "apple,3", "drum,3,apple,3"), "sizes are not equal"},
        RefusedSheet{"TooManyGoals", Variant("90,0,,", "apple,9"), "max goal item count in variant! Level: 2_1"},
        RefusedSheet{"TooManyOnBoard", Variant("90,0,,", "apple,3", "drum,15"), "max board item count"},
        RefusedSheet{"NoLastVariant", Variant("90,2,,"), "no variant that lasts"},
        RefusedSheet{"SeedsTooLate", WithSeeds("[{\"\"start_try_number\"\":2,\"\"seed_list\"\":[5]}]"),
                     "starting with 1"},
        RefusedSheet{"SeedsBeyondEase", WithSeeds("[{\"\"start_try_number\"\":3,\"\"seed_list\"\":[5]}]", "2"),
                     "bigger than ease"},
        RefusedSheet{"NoSeeds", WithSeeds("[{\"\"start_try_number\"\":1,\"\"seed_list\"\":[]}]"), "No seeds are given"},
        RefusedSheet{"NoWeight", WithSeeds("[{\"\"start_try_number\"\":1,\"\"seed_list\"\":[[5,0]]}]"),
                     "invalid seed weight"},
        RefusedSheet{
            "UnknownSelection",
            WithSeeds("[{\"\"start_try_number\"\":1,\"\"seed_selection\"\":\"\"best\"\",\"\"seed_list\"\":[5]}]"),
            "Unexpected seed selection"}),
    [](const auto& info) { return info.param.Name; });
}  // namespace game
