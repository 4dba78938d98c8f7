/*
 * Checks the amounts of rewards that are held back: they add up by type, changes are told to
 * subscribers with the new amount, and the start of a level clears them.
 */
#include <gmock/gmock.h>

#include "player/DelayedRewardService.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
using enum InventoryType;
using testing::ElementsAre;
using testing::Pair;

TEST(DelayedRewards, CountUntilTheyAreSeenOrALevelStarts) {
  GameWorld world({ServiceScopeType::ApplicationScope});
  auto& rewards = DelayedRewardService::Instance();
  rewards.Initialize();
  std::vector<std::pair<InventoryType, int>> told;
  const auto changes = rewards.OnDelayedRewardsChanged.Subscribe(
      {&rewards, [&](InventoryType type, int amount) { told.emplace_back(type, amount); }});
  // GrandCoin is booked as Coin, so 500 in and 100 out leave 400 under one type.
  rewards.IncreaseDelayedReward(GrandCoin, 500);
  rewards.DecreaseDelayedReward(Coin, 100);
  // Nothing is held for this type, so clearing it must tell nobody; the list below has just the
  // three Coin entries.
  rewards.ClearDelayedReward(InventoryType::Life);
  EXPECT_EQ(rewards.GetDelayedRewardAmount(Coin), 400);
  rewards.ClearDelayedReward(Coin);
  EXPECT_THAT(told, ElementsAre(Pair(Coin, 500), Pair(Coin, 400), Pair(Coin, 0)));

  rewards.IncreaseDelayedReward(InventoryType::Life, 1);
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnLevelStart);
  EXPECT_EQ(rewards.GetDelayedRewardAmount(InventoryType::Life), 0);
}
}  // namespace
}  // namespace game
