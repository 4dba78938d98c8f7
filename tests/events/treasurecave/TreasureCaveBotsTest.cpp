#include "events/treasurecave/TreasureCaveBots.h"

#include <gmock/gmock.h>

#include <set>

#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(TreasureCaveBots, HarderStepsThrowMoreOfThemOut) {
  EXPECT_THAT(TreasureCaveBots::CountPerStep({1, 1, 1, 1, 1}, 10), ElementsAre(81, 63, 45, 27, 10));
  EXPECT_THAT(TreasureCaveBots::CountPerStep({10, 40, 90, 160, 250}, 10), ElementsAre(97, 90, 75, 49, 10));
  EXPECT_THAT(TreasureCaveBots::CountPerStep({5}, 7), ElementsAre(7));
  EXPECT_THAT(TreasureCaveBots::CountPerStep({0, 0}, 10), ElementsAre(99, 99));
}

TEST(TreasureCaveBots, WeightsDecideHowManyReachTheEnd) {
  const std::vector<TreasureCaveWinnerData> weights = {{4, 1}, {7, 3}};
  std::set<int> drawn;
  for (int seed = 1; seed <= 99; ++seed) drawn.insert(TreasureCaveBots::CalculateLastStepBotCount(seed, weights));
  EXPECT_THAT(drawn, ElementsAre(4, 7));
  for (const auto& broken : std::vector<std::vector<TreasureCaveWinnerData>>{{}, {{3, 0}}, {{3, -5}}})
    EXPECT_EQ(TreasureCaveBots::CalculateLastStepBotCount(1, broken), 10);
  EXPECT_EQ(TreasureCaveBots::CalculateLastStepBotCount(1, {{5000, 1}}), 99);
}

TEST(TreasureCaveBots, LookTheSameOnEveryDevice) {
  const ServiceWorld world;
  constexpr int players = 3;
  const int seed = TreasureCaveBots::CreateSeed(1301, 2, 1001);
  const auto bots = TreasureCaveBots::GenerateBots(seed, 45, players);
  EXPECT_EQ(bots.size(), 99u);
  EXPECT_EQ(bots, TreasureCaveBots::GenerateBots(seed, 45, players));
  EXPECT_NE(bots, TreasureCaveBots::GenerateBots(TreasureCaveBots::CreateSeed(1301, 3, 1001), 45, players));
  std::set<int> neighbours;
  for (size_t i = 0; i < 14; ++i) neighbours.insert(bots[i].AvatarId);
  EXPECT_EQ(neighbours.size(), 14u);
  for (const auto& bot : bots) EXPECT_NE(bot.AvatarId, players);
}
}  // namespace
}  // namespace game
