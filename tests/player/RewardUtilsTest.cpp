#include "player/RewardUtils.h"

#include <gtest/gtest.h>

#include "foundation/data/ServerJson.h"
#include "tests/support/World.h"

namespace game {
using enum InventoryType;

namespace {
TEST(RewardUtilsTest, ARewardThatIsNoneKeepsItsPlace) {
  World world;
  const auto rewards = RewardUtils::DeserializeRewardsData(ServerJson::Parse(
      R"([{"reward_type": 2, "amount": 100}, {"reward_type": 2}, {"reward_type": 4711, "amount": 5},
          {"reward_type": 50, "amount": 5}, {"reward_type": "coins"}, 7, {"reward_type": 1, "amount": 1}])"));
  ASSERT_EQ(rewards.size(), 7);
  EXPECT_EQ(rewards[0], (RewardData{Coin, 100}));
  for (const size_t i : {1, 2, 3, 4, 5}) EXPECT_TRUE(rewards[i].IsNothing()) << i;
  EXPECT_EQ(rewards[6], (RewardData{InventoryType::Life, 1}));
}

TEST(RewardUtilsTest, AmountsMayBeWrittenAsTablesWriteThem) {
  World world;
  for (const auto& [written, amount] : {std::pair("900", 900),
                                        {"900.0", 900},
                                        {R"("900")", 900},
                                        {R"("900.0")", 900},
                                        {"900.5", 0},
                                        {R"("many")", 0},
                                        {R"("")", 0},
                                        {"1e300", 0},
                                        {R"("1e300")", 0}}) {
    const auto rewards = ServerJson::Parse(fmt::format(R"([{{"reward_type": 2.0, "amount": {}}}])", written));
    EXPECT_EQ(RewardUtils::DeserializeRewardsData(rewards).at(0).Amount, amount) << written;
  }
}

TEST(RewardUtilsTest, StepsAndChestsAlwaysHaveAFirstReward) {
  World world;
  const auto steps = RewardUtils::DeserializeStepRewardData(ServerJson::Parse(
      R"([{"target": 5, "rewards": [{"reward_type": 2, "amount": 100}, {"reward_type": 1, "amount": 1}]}, {"target": 9}])"));
  ASSERT_EQ(steps.size(), 2);
  EXPECT_EQ(steps[0].ToString(), "Target: 5 | Rewards: 2 x 100 & 1 x 1");
  EXPECT_TRUE(steps[1].Rewards.at(0).IsNothing());
  EXPECT_TRUE(RewardUtils::DeserializeChestRewardData(ServerJson::Parse("no json")).Rewards.at(0).IsNothing());
}

TEST(RewardUtilsTest, SumsUpByTypeAndWritesWhatItReads) {
  World world;
  const std::vector<RewardData> rewards = {
      {Coin, 100}, {InventoryType::Life, 1}, {GrandCoin, 10}, {Coin, 50}, {Star, 0}};
  const auto sums = RewardUtils::AggregateRewardDataList(rewards);
  EXPECT_EQ(sums, (std::vector<RewardData>{{Coin, 150}, {InventoryType::Life, 1}, {GrandCoin, 10}}));
  EXPECT_EQ(RewardUtils::DeserializeRewardsData(ServerJson::Parse(RewardUtils::ToJsonArray(sums))), sums);
  const std::vector<RewardData> tooMany(22, {Coin, 100'000'000});
  EXPECT_EQ(RewardUtils::AggregateRewardDataList(tooMany), std::vector(1, tooMany[0]));
}
}  // namespace
}  // namespace game
