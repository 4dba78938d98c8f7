#include "abtest/AbTestService.h"

#include <gtest/gtest.h>

#include "abtest/AbTestUtils.h"
#include "abtest/services/EgoAbService.h"
#include "abtest/services/HintAbService.h"
#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "abtest/services/StarGainAbService.h"
#include "database/dao/AbTestDaos.h"
#include "foundation/app/Constants.h"
#include "player/InventoryService.h"
#include "tests/abtest/AbTests.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
constexpr auto Cheap = R"({"costs": [10], "time-space-interaction": true, "space-ego-time-offer": 0})",
               Cheaper = R"({"costs": [5], "time-space-interaction": true, "space-ego-time-offer": 0})";

struct AbTestServiceTest : testing::Test {
  AbTestServiceTest() { AbTestService::Instance().Initialize(); }
  // Starts the game anew: only what is stored remains.
  void StartAgain() {
    World.Scopes.CreateScope(ServiceScopeType::ApplicationScope);
    AbTestService::Instance().Initialize();
  }
  static int FirstCost() { return EgoAbService::Instance().EgoCosts().front(); }

  ServiceWorld World;
};

TEST_F(AbTestServiceTest, ATestBeginsChangesAndEndsWithWhatTheServerSays) {
  ReceiveTests({Assign(7, " Ego-ZO ", Cheap)});
  EXPECT_EQ(FirstCost(), 10);
  StartAgain();
  EXPECT_EQ(FirstCost(), 10);
  EXPECT_FALSE(AbTestService::Instance().HasConsumedAbTests());
  EgoAbService::Instance().Reset();
  ReceiveTests({Assign(7, "ego-zo", Cheap)});
  EXPECT_EQ(FirstCost(), 100) << "nothing is done for a test that is known already";
  ReceiveTests({Assign(7, "ego-zo", Cheaper)});
  EXPECT_EQ(FirstCost(), 5);
  ReceiveTests({});
  EXPECT_EQ(FirstCost(), 100);
  StartAgain();
  EXPECT_EQ(FirstCost(), 100);
}

// Stored A/B tests are recognised by this hash: if it had another form, all of them would begin anew.
TEST_F(AbTestServiceTest, TheMarkOfAnAssignmentNeverChanges) {
  ReceiveTests({Assign(7, "zo-generic", "\"é\n")});
  EXPECT_EQ(AbTestDao::Instance().GetAllEntries().at(0)->AbHash,
            "ab_N3pvLWdlbmVyaWN7InZhcmlhbnRJZCI6IjEwMDciLCJmaWxlQ29udGVudCI6Ilwiw6lcbiJ9");
}

TEST_F(AbTestServiceTest, ABrokenTestHarmsNeitherTheOthersNorTheNextStart) {
  auto unreadable = Assign(1, "ego-zo", Cheap);
  unreadable.add_conditions()->set_conditionname("version");
  World.ExpectError("a condition has no value");
  World.ExpectError("Status: NoVariantError");
  auto empty = Assign(2, "ego-zo", "");
  empty.clear_variant();
  World.ExpectError("it is no JSON");
  ReceiveTests(
      {unreadable, empty, Assign(3, "hint_v2", "{"), Assign(4, "of tomorrow", ""), Assign(5, "ego-zo", Cheap)});
  EXPECT_EQ(FirstCost(), 10);
  World.ExpectError("it is no JSON");
  StartAgain();
  EXPECT_EQ(FirstCost(), 10);
  EXPECT_EQ(HintAbService::Instance().HintAbData().HintCooldowns.size(), 3u);
}

TEST_F(AbTestServiceTest, OfTwoTestsOnOneSubjectTheOtherGoesOn) {
  ReceiveTests({Assign(7, "ego-zo", Cheap), Assign(8, "ego-zo", Cheaper)});
  ReceiveTests({Assign(7, "ego-zo", Cheap)});
  EXPECT_EQ(FirstCost(), 10);
}

// A level that is being played has shown its stars already, so the times for them must not change.
TEST_F(AbTestServiceTest, StarsStayAsTheyAreUntilTheNextStart) {
  const auto ratio = [] { return StarGainAbService::Instance().GetStarRatios(2)[2]; };
  ReceiveTests(
      {Assign(7, "star-gain-threshold", R"({"star-ratio-default": [0, 0.1, 0.2], "star-ratio-hard": [0, 0.1, 0.2],
      "star-ratio-superhard": [0, 0.1, 0.3], "star-ratio-ultrahard": [0, 0.1, 0.2]})")});
  ReceiveTests({});
  EXPECT_FLOAT_EQ(ratio(), 0.3f);
  StartAgain();
  EXPECT_FLOAT_EQ(ratio(), 0.08f);
}

TEST_F(AbTestServiceTest, ALevelGivesTheCoinsThatWereSeenAtFirst) {
  const auto coins = [](int level) {
    return LevelDifficultyCoinAbService::Instance().GetDifficultyCoinAmount(0, level, 0).Amount;
  };
  ReceiveTests({Assign(7, "level-difficulty-reward", R"({"normalLevelCoinReward": 5})")});
  EXPECT_EQ(coins(40), 5);
  ReceiveTests({Assign(7, "level-difficulty-reward", R"({"normalLevelCoinReward": 9})")});
  EXPECT_EQ(coins(40), 5);
  EXPECT_EQ(coins(41), 9);
  StartAgain();
  EXPECT_EQ(coins(40), 5);
}

TEST_F(AbTestServiceTest, WhoTakesPartIsSaidByConditions) {
  using enum ConditionResult;
  InventoryService::Instance().SetCurrentLevel(10);
  const std::string version = Constants::GameVersion().ToString();
  const struct {
    std::vector<std::pair<std::string, std::string>> Conditions;
    ConditionResult Result;
  } cases[] = {{{}, Process},
               {{{"level", "<10"}}, Discard},
               {{{"level", "<11"}}, Process},
               {{{"level", "10"}}, Process},
               {{{"level", "=11"}}, Save},
               {{{"level", "> 10"}}, Save},
               {{{"level", "> 9"}}, Process},
               {{{"level", ">many"}}, Process},
               {{{"version", version}}, Process},
               {{{"version", "<" + version}}, Discard},
               {{{"version", "<999.0"}}, Process},
               {{{"platform", "ios,Android"}}, Process},
               {{{"platform", "ios, android"}}, Discard},
               {{{"event_id_e", "3"}}, Process},
               {{{"country", "fr"}}, Discard},
               {{{"level", ">10"}, {"platform", "android"}}, Save},
               {{{"level", ">10"}, {"platform", "ios"}, {"version", "unreadable"}}, Discard}};
  for (const auto& [conditions, result] : cases) {
    pb::AbTestResult test;
    for (const auto& [name, value] : conditions) {
      test.add_conditions()->set_conditionname(name);
      test.mutable_conditions()->rbegin()->set_conditionvalue(value);
    }
    EXPECT_EQ(AbTestUtils::GetResultStatus(test.conditions()), result) << test.ShortDebugString();
  }
}
}  // namespace
}  // namespace game
