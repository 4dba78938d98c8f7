// How long a season's album keeps its players busy, by the rules of the stand-in server alone.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Random.h"
#include "player/ClaimService.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/LongRuns.h"

namespace game {
namespace {
using enum InventoryType;
constexpr int Days = 40;  // of a season

// The days on which a player completes his first set, the first stage of the album, and the second one.
struct Journey {
  static constexpr int Never = Days + 1;
  int FirstSet = Never, FirstStage = Never, End = Never;
  int PacksInVain = 0;  // most packs in a row without a new card
};

// What a player wins who plays every day: some hard levels, and the events beside them.
std::vector<InventoryType> PacksOf(int day) {
  std::vector packs{Pack2, Pack2, Pack2, Pack3, Pack3, Pack4, Pack6};
  if (day % 2 == 0) packs.push_back(PackGold);
  return packs;
}

Journey Play(int player) {
  const CollectionWorld world({.IsWaitingForTutorial = true});
  for (int i = 0; i < player * 1009; ++i) Random::Instance().Int(0, 2);  // or all would have the same luck
  Season().SawStartDialog();
  Journey journey;
  int inVain = 0;
  for (int day = 1; day <= Days && journey.End == Journey::Never; ++day)
    for (const InventoryType pack : PacksOf(day)) {
      const size_t before = Cards().GetAllOwnedCards().size();
      ClaimService::Instance().ClaimReward({pack, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
      inVain = Cards().GetAllOwnedCards().size() > before ? 0 : inVain + 1;
      journey.PacksInVain = std::max(journey.PacksInVain, inVain);
      DuckChestService::Instance().TryOpen(DuckChestType::Gold);
      for (SetId set(1); journey.FirstSet == Journey::Never && set.IsSound(); ++set.Number)
        if (Season().IsSetWaiting(set)) journey.FirstSet = day;
      const auto end = Season().ClaimPrestigeCompletionRewards();
      if (end) (end->Stage == 0 ? journey.FirstStage : journey.End) = day;
    }
  return journey;
}

int Median(std::vector<Journey>& journeys, int Journey::* day) {
  const auto middle = journeys.begin() + std::ptrdiff_t(journeys.size() / 2);
  std::ranges::nth_element(journeys, middle, {}, day);
  return (*middle).*day;
}

// Long runs have a thousand players. Each parameter is a group of them, so that the groups run in parallel.
class SeasonCurve : public testing::TestWithParam<int> {};

TEST_P(SeasonCurve, KeepsItsPlayersBusyUntilTheEnd) {
  const int players = InLongRuns(50, 2);
  std::vector<Journey> journeys;
  for (int i = 0; i < players; ++i) journeys.push_back(Play(GetParam() * players + i));
  const int set = Median(journeys, &Journey::FirstSet), stage = Median(journeys, &Journey::FirstStage),
            end = Median(journeys, &Journey::End), inVain = Median(journeys, &Journey::PacksInVain);
  const auto done = std::ranges::count_if(journeys, [](const Journey& each) { return each.End <= Days; });
  fmt::print("{} players: first set on day {}, first stage on day {}, end on day {} ({} are done), {} packs in vain\n",
             players, set, stage, end, done, inVain);
  EXPECT_LE(set, Days / 3);
  EXPECT_GE(stage, Days / 3);
  EXPECT_LE(stage, Days * 2 / 3);
  EXPECT_GE(end, Days * 4 / 5) << "they have nothing to do any more";
  EXPECT_LE(inVain, 16);
}
INSTANTIATE_TEST_SUITE_P(Crowds, SeasonCurve, testing::Range(0, InLongRuns(20, 1)));
}  // namespace
}  // namespace game
