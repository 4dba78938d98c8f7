#include "abtest/EventBaseTerminator.h"

#include <gtest/gtest.h>

#include "events/marathon/MarathonEventService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
TEST(EventBaseTerminator, LeavesTheEventToTheNextCatalogue) {
  ServiceWorld world;
  auto& events = MarathonEventDao::Instance();
  const auto add = [&](int id, int64_t start) {
    events.UpdateEntity(std::make_shared<BaseEventEntity>(BaseEventEntity{.Id = id,
                                                                          .StartTime = start,
                                                                          .FinishTime = start + 3600,
                                                                          .Version = 3,
                                                                          .Data = {R"({"marathon_type": 2, "keys": [],
                     "steps": [{"step": 1, "target": 10, "reward": {"reward_type": 2, "amount": 10}}]})"}}));
  };
  add(1, ServiceWorld::Start - 60);
  add(2, ServiceWorld::Start + 7200);
  MarathonEventService::Instance().OnAbTestReceived();
  EXPECT_EQ(MarathonEventService::Instance().CurrentEventId(), 1);

  EventBaseTerminator<MarathonEventService, MarathonEventDao>::InvalidateAndResetDependents();
  EXPECT_EQ(events.FindByPrimaryKey(1)->Version, -1) << "the server's copy of it counts as news";
  EXPECT_FALSE(events.FindByPrimaryKey(2));
}
}  // namespace
}  // namespace game
