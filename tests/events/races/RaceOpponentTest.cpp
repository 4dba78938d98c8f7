#include "events/races/RaceOpponent.h"

#include <gtest/gtest.h>

#include "database/dao/events/RivetPassEventDao.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
TEST(RaceOpponents, OneInFourHasTheSeasonPass) {
  ServiceWorld world;
  constexpr int64_t start = ServiceWorld::Start;
  RivetPassEventDao::Instance().InsertEntity(std::make_shared<RivetPassEventEntity>(
      RivetPassEventEntity{.Id = 4, .StartTime = start - 60, .FinishTime = start + 3600}));
  for (const int event : {1, 801, 20'000, 50'000, 123'456, 1'000'000}) {
    constexpr int first = 21, opponents = 400;
    int golden = 0;
    for (int id = first; id < first + opponents; ++id)
      golden += RaceOpponent(id, "Wally", {}, {.EventId = event, .TryCount = 1, .Level = 30}).HasPremiumPass;
    EXPECT_NEAR(double(golden) / opponents, 0.25, 0.08) << "event " << event;
  }
}
}  // namespace
}  // namespace game
