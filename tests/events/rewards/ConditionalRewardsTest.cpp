#include "events/rewards/ConditionalRewards.h"

#include <gtest/gtest.h>

#include "events/marathon/MarathonEventService.h"
#include "events/rewards/RewardConditions.h"
#include "foundation/data/ServerJson.h"
#include "player/CardPacks.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
using enum RewardConditionType;

TEST(ConditionalRewardsTest, OverridesChangeTheirPlacesForTheirConditionOnly) {
  World world;
  const auto overrides = ConditionalRewardHelper::DeserializeConditionalRewardDataList(ServerJson::Parse(
      R"([{"condition_type": 1, "target_step": 2, "rewards": [{"reward_type": 2002, "amount": 1}]},
          {"condition_type": 1, "rewards": [{"reward_type": 2, "amount": 1}]},
          {"condition_type": 1, "target_step": -2147483648, "rewards": [{"reward_type": 2, "amount": 1}]},
          {"condition_type": 1, "target_step": -1, "rewards": [{"reward_type": 2, "amount": 1}]},
          {"condition_type": 1, "target_step": 1, "rewards": []},
          {"condition_type": 1, "target_step": 3, "rewards": []},
          {"condition_type": 0, "target_step": 1, "rewards": []}])"));
  EXPECT_LT(overrides[3].TargetIndex, overrides[1].TargetIndex) << "some events count from 0";
  const ConditionalEventRewardData::Table rewards = {{{InventoryType::Coin, 10}}, {{InventoryType::Coin, 20}}};
  ConditionalEventRewardData data(rewards, overrides);
  data.UpdateRewardData(Collection);
  EXPECT_EQ(data.CurrentRewards(),
            (ConditionalEventRewardData::Table{{{InventoryType::Coin, 10}}, {{InventoryType::Pack2, 1}}}));
  data.UpdateRewardData(NonConditional);
  EXPECT_EQ(data.CurrentRewards(), rewards);
}

TEST(ConditionalRewardsTest, AnEventPaysInWhatThePlayerCanSeeNow) {
  ServiceWorld world;
  auto& event = MarathonEventService::Instance();
  event.Initialize();
  LiveEvent{.Type = EventType::Marathon, .Data = R"({"marathon_type": 2,
    "steps": [{"step": 1, "target": 10, "reward": {"reward_type": 2, "amount": 10}}],
    "conditional_rewards": [
      {"condition_type": 1, "target_step": 1, "rewards": [{"reward_type": 2003, "amount": 1}]},
      {"condition_type": 3, "target_step": 1, "rewards": [{"reward_type": 3000, "amount": 7}]}],
    "conditional_reward_priorities": [{"condition_type": 1, "priority": 1}, {"condition_type": 3, "priority": 2}]})"}
      .Arrive();
  std::vector<RewardData> seen;
  const auto look = event.OnCurrentEventChanged.Subscribe(
      {&world.Root(), [&] { seen.push_back(event.CurrentEventData()->Reward(0)); }});
  CardPacks::Instance().SetSeason({.CanBeWon = true});
  RewardConditions::Instance().SetCanShowEnergy(true);
  RewardConditions::Instance().SetCanShowEnergy(true);
  CardPacks::Instance().SetSeason({});
  using enum InventoryType;
  EXPECT_EQ(seen, (std::vector<RewardData>{{Pack3, 1}, {MergeEnergy, 7}, {Coin, 10}}));
}
}  // namespace game
