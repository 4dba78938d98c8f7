/*
 * Checks how ItemTags turns the group entries of a level, such as "food&red", into concrete items,
 * and how it replaces the items of a pack. Item tables come from LevelWorld::Items, levels from
 * MakeLevel, and results are compared as the text that DescribeBoard makes of them. Because the
 * choice of items is random, the tests fix the seed, and one runs a second generator alongside to
 * count the draws.
 */
#include "levels/data/ItemTags.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "tests/levels/LevelWorld.h"

namespace game {
namespace {
// Items of the pack "away" are filtered out, which leaves a group that names it without
// candidates.
ItemTags MakeTags() {
  return ItemTags(ItemTypeParserUtil::ParseCsvToDictionary(LevelWorld::Items),
                  [](auto& pack) { return pack != "away"; });
}
// Every draw of this generator is the first candidate.
constexpr int FirstOfAll = 0;
}  // namespace

// A board entry is type, group, count and size, and Resolved shows it as "type xcount/size ". An
// empty Resolved means that the level is refused.
struct GroupCase {
  const char* Name;
  std::vector<LevelEntry> Board;
  const char* Resolved;
};
class Groups : public testing::TestWithParam<GroupCase> {};

// WithRatios: "food:2:1" with 9 items of size 12 is three matches, two for item 4 and one for item
// 5, hence 6 and 3. Item 4 takes size 6 and the rest of 6 goes to item 5. RatiosInWholeMatches
// shows that a count of 7 still comes out in threes, as 6 and 3.
TEST_P(Groups, BecomeItems) {
  World world;
  if (!*GetParam().Resolved) world.ExpectError("too few items");
  TarvoXorShiftRandom random(FirstOfAll);
  const LevelPair level = MakeLevel(GetParam().Board);
  const auto resolved = MakeTags().ResolveItemTags(level.Base, level.Variant, random);
  EXPECT_EQ(resolved ? DescribeBoard(*resolved) : "", GetParam().Resolved);
}

// The goal, an apple, is in no group.
INSTANTIATE_TEST_SUITE_P(
    , Groups,
    testing::Values(GroupCase{"Plain", {{0, "food&red", 6, 9}}, "4 x6/9 "},
                    GroupCase{"WithRatios", {{0, "food:2:1", 9, 12}}, "4 x6/6 5 x3/6 "},
                    GroupCase{"WithExclusions", {{0, "red|food|long", 3, 3}}, "7 x3/3 "},
                    GroupCase{"RatiosInWholeMatches", {{0, "food:1:1", 7, 9}}, "4 x6/6 5 x3/5 "},
                    GroupCase{"JoinedWithAnEntryOfTheSameType", {{6, "", 3, 6}, {0, "toy", 3, 3}}, "6 x6/9 "},
                    GroupCase{"Empty", {{6, "", 3, 3}, {0, "toy", 0, 6}}, "6 x3/3 -1 x0/6 "},
                    GroupCase{"NothingFits", {{0, "food&blue", 3, 3}}, ""},
                    GroupCase{"FewerThanRatios", {{0, "food:1:1:1", 9, 9}}, ""},
                    GroupCase{"PackIsMissing", {{0, "away", 3, 3}}, ""},
                    GroupCase{"BrokenRatio", {{0, "food:x", 3, 3}}, ""}),
    [](const auto& info) { return info.param.Name; });

TEST(ItemTags, DrawsOncePerMatchAndLeavesTheRest) {
  World world;
  TarvoXorShiftRandom random(1926), same(1926);
  const LevelPair level = MakeLevel({{0, "red", 9, 9}, {0, "toy:1:1", 6, 6}});
  const auto resolved = MakeTags().ResolveItemTags(level.Base, level.Variant, random);
  // The order matters, as a drawn number is used as an index into this list.
  const std::vector<int> red = {4, 5, 7, 8, 10};
  // Nine red items are three matches, so three draws are repeated here.
  for (int i = 0; i < 3; ++i) {
    const int expected = red[size_t(same.Next(0, 5))];
    EXPECT_THAT(DescribeBoard(*resolved), testing::HasSubstr(fmt::format("{} x", expected)));
  }
  // Passes over the two draws for "toy:1:1", one for each of its two matches. Together with the
  // three above, five draws must have been made.
  same.Shift(2);
  EXPECT_EQ(random.Next(), same.Next()) << "the layout that is drawn next would be another";
}

TEST(ItemTags, PutOtherLargeItemsInPlaceOfAPack) {
  World world;
  LevelPair level = MakeLevel({{9, "", 6, 6}, {0, "toy", 3, 3}}, {{8, "", 18, 18}, {3, "", 3, 3}});
  // Large and red are kite and harp; the player's level picks. No large blue thing but the drum is left.
  EXPECT_TRUE(MakeTags().ReplacePackTag(level.Variant, "royal", 41));
  EXPECT_EQ(level.Variant.goals(0).itemtype(), 10);
  EXPECT_EQ(level.Variant.goals(0).count(), 15);
  EXPECT_EQ(level.Variant.goals(1).itemtype(), 3);
  EXPECT_EQ(level.Variant.board(0).itemtype(), 6);
  // A group is left as it is, to be resolved later by ResolveItemTags.
  EXPECT_EQ(level.Variant.board(1).data(), "toy");
  // The first call changed the variant in place, so no item of the pack is left to replace and the
  // answer is false.
  EXPECT_FALSE(MakeTags().ReplacePackTag(level.Variant, "royal", 41));
}
}  // namespace game
