#include "events/rewards/ConditionalRewards.h"

#include <gtest/gtest.h>

#include "foundation/data/ServerJson.h"
#include "tests/support/World.h"

namespace game {
using enum RewardConditionType;

TEST(ConditionalRewardsTest, OverridesChangeTheirPlacesForTheirConditionOnly) {
  World world;
  const auto overrides = ConditionalRewardHelper::DeserializeConditionalRewardDataList(ServerJson::Parse(
      R"([{"condition_type": 1, "target_step": 2, "rewards": [{"reward_type": 2002, "amount": 1}]},
          {"condition_type": 1, "rewards": [{"reward_type": 2, "amount": 1}]},
          {"condition_type": 1, "target_step": 1, "rewards": []},
          {"condition_type": 1, "target_step": 3, "rewards": []},
          {"condition_type": 0, "target_step": 1, "rewards": []}])"));
  const ConditionalEventRewardData::Table rewards = {{{InventoryType::Coin, 10}}, {{InventoryType::Coin, 20}}};
  ConditionalEventRewardData data(rewards, overrides);
  data.UpdateRewardData(Collection);
  EXPECT_EQ(data.CurrentRewards(),
            (ConditionalEventRewardData::Table{{{InventoryType::Coin, 10}}, {{InventoryType::Pack2, 1}}}));
  data.UpdateRewardData(NonConditional);
  EXPECT_EQ(data.CurrentRewards(), rewards);
}
}  // namespace game
