#include <gmock/gmock.h>

#include "analytics/AnalyticsEventSender.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/files/Workers.h"
#include "tests/collection/CollectionWorld.h"

namespace game {
namespace {
// The cards that each result tells, as "result: cards".
std::vector<std::string> Results() {
  Workers::Instance().WaitUntilIdle();
  std::vector<std::string> results;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name == "CollectionResult") {
      const auto data = nlohmann::json::parse(event.Data.value_or("{}"));
      results.push_back(
          fmt::format("{}: {}", event.Value.value_or(0), data.at("collection_info").at("stage_progress").get<int>()));
    }
  return results;
}

TEST(CollectionReports, ASeasonsEndTellsWhatWasInTheAlbum) {
  CollectionWorld world({.Cards = CollectionWorld::Sets(15), .HasSeenStartDialog = true});
  AnalyticsEventSender::Instance().Start();
  ASSERT_TRUE(Season().ClaimPrestigeCompletionRewards());
  const size_t cards = Cards().GetAllOwnedCards().size();  // of the free pack
  world.Pass(10001);
  Season().FinishCurrentCollection();
  EXPECT_THAT(Results(), testing::ElementsAre("1: 0", fmt::format("-2: {}", cards)));
}
}  // namespace
}  // namespace game
