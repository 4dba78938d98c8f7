/*
 * Checks how LevelModifierService changes the item counts and the duration of a level, and how
 * long it remembers to do so. A change is first registered for a level number together with a
 * reason, and TryModifyLevel then applies it to a level in place. Several reasons can ask for the
 * same level, and their short tags can be marked in the level's name.
 */
#include "levels/data/LevelModifierService.h"

#include <gtest/gtest.h>

#include <limits>

#include "levels/data/LevelDataResolver.h"
#include "tests/levels/LevelWorld.h"

namespace game {
constexpr int Large = 6, Large2 = 7, Medium = 11, Medium2 = 12, Group = 0;

// A positive ItemRatio takes items away and a negative one adds some. Changed shows each entry as
// "type xcount/size ".
struct Change {
  const char* Name;
  std::vector<LevelEntry> Board;
  float ItemRatio;
  const char* Changed;
  int MaxItemCount = LevelModifierService::DefaultMaxItemCount;
};
class ItemChanges : public testing::TestWithParam<Change> {};

TEST_P(ItemChanges, AreMadeInWholeMatches) {
  LevelWorld world;
  LevelModifierService service;
  service.ConsumeLevelModificationData(5, 0, LevelModifierReason::DynamicSuperBall, 0, GetParam().ItemRatio, 105,
                                       GetParam().MaxItemCount);
  LevelPair level = MakeLevel(GetParam().Board);
  // True says that a change is registered for level 5, even if it leaves the items as they were,
  // as in NonsenseChangesNothing.
  EXPECT_TRUE(service.TryModifyLevel(level.Variant, level.Base, 5));
  EXPECT_EQ(DescribeBoard(level), GetParam().Changed);
}

// FewerFromTheLargestHeaps: 0.34 of 18 items is two matches. The heap of 9 gives the first, then
// the first of the two heaps of 6 gives the second. MoreInTurn adds half of 18, which is three
// matches, and a size grows only where the count would exceed it. MoreUpToTheMost would add 12 to
// 120, but the limit of 126 leaves room for 6. In NotForGroups the group counts towards the 12
// items, yet all 6 new ones go to the other entry.
INSTANTIATE_TEST_SUITE_P(
    , ItemChanges,
    testing::Values(
        Change{"FewerFromTheLargestHeaps",
               {{Medium, "", 6, 6}, {Medium2, "", 9, 9}, {Large, "", 3, 3}},
               0.34f,
               "11 x3/6 12 x6/9 6 x3/3 "},
        Change{"NeverBelowOneMatch", {{Medium, "", 3, 3}, {Large, "", 6, 6}}, 1, "11 x3/3 6 x3/6 "},
        Change{"MoreInTurn",
               {{Medium, "", 6, 6}, {Large, "", 6, 9}, {Large2, "", 6, 6}},
               -0.5f,
               "11 x12/12 6 x9/9 7 x6/6 "},
        Change{"MoreUpToTheMost", {{Medium, "", 60, 60}, {Large, "", 60, 60}}, -0.1f, "11 x63/63 6 x63/63 ", 126},
        Change{"NotForGroups", {{Group, "food", 6, 6}, {Large, "", 6, 6}}, -0.5f, "0 x6/6 6 x12/12 "},
        Change{"NonsenseChangesNothing", {{Large, "", 6, 6}}, std::numeric_limits<float>::quiet_NaN(), "6 x6/6 "}),
    [](const auto& info) { return info.param.Name; });

TEST(LevelModifier, ChangesTheTimeInStepsOfFiveSecondsDownToAFloor) {
  struct Case {
    int Duration, ExtraTime;
    float Ratio;
    int Expected;
  };
  // The larger of extra time and ratio counts, not their sum: 30 beats 10, and -40 beats -300.
  // Halves go to the even multiple of five, so 12.5 becomes 10 and 17.5 becomes 20. The floor is
  // 105, which stops 120 on its way down, while a level that starts with 90 keeps its 90.
  for (const auto& [duration, extraTime, ratio, expected] :
       {Case{100, 0, 0.1f, 110}, Case{100, 30, 0.1f, 130}, Case{125, 0, 0.1f, 135}, Case{175, 0, 0.1f, 195},
        Case{200, -300, -0.2f, 160}, Case{120, -300, -0.2f, 105}, Case{90, -300, -0.5f, 90}}) {
    LevelWorld world;
    LevelModifierService service;
    service.ConsumeLevelModificationData(5, extraTime, LevelModifierReason::WelcomeBack, ratio, 0);
    LevelPair level = MakeLevel({{Large, "", 6, 6}});
    level.Variant.set_duration(duration);
    service.TryModifyLevel(level.Variant, level.Base, 5);
    EXPECT_EQ(level.Variant.duration(), expected) << duration << " s with " << ratio;
  }
}

TEST(LevelModifier, KeepsAChangeWhileSomebodyWantsIt) {
  LevelWorld world;
  LevelModifierService service;
  const auto ask = [&](int level, LevelModifierReason reason) {
    service.ConsumeLevelModificationData(level, 10, reason, 0, 0);
  };
  ask(5, LevelModifierReason::TreasureCave0);
  ask(5, LevelModifierReason::WelcomeBack);
  ask(6, LevelModifierReason::TreasureCave1);
  // W comes before T0 although it was asked for later, so the tags do not follow the order of
  // asking.
  EXPECT_EQ(service.TryGetLevelModifierTags(5), "WT0");
  EXPECT_EQ(service.TryGetLevelModifierTags(7), "");

  const std::vector cave = {LevelModifierReason::TreasureCave0, LevelModifierReason::TreasureCave1};
  // The answer tells whether the level is free of changes afterwards. Level 5 is still wanted by
  // WelcomeBack, while level 6 had no other reason than the cave.
  EXPECT_FALSE(service.TryDeleteLevelModification(5, cave));
  EXPECT_TRUE(service.TryDeleteLevelModification(6, cave));
  EXPECT_TRUE(service.IsLevelModified(5));
  EXPECT_FALSE(service.IsLevelModified(6));
}

TEST(LevelModifier, MarksNamesOfThreeParts) {
  // The tags go behind the second part of the name. A name without three parts is returned as it
  // is.
  EXPECT_EQ(LevelDataResolver::AddModifiedKeywordToLevelName("12_3_abc", "WS"), "12_3WS_abc");
  EXPECT_EQ(LevelDataResolver::AddModifiedKeywordToLevelName("level7", "W"), "level7");
}
}  // namespace game
