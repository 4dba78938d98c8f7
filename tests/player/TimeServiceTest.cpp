#include "player/TimeService.h"

#include <gmock/gmock.h>

#include "player/TimerService.h"
#include "tests/backend/BackendWorld.h"
#include "tests/support/ServiceWorld.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using testing::ElementsAre;
constexpr int64_t Start = ServiceWorld::Start;

TEST(TimeServiceTest, TicksOnceForASecondThatIsShownHoweverManyHavePassed) {
  ServiceWorld world;
  auto& time = TimeService::Instance();
  world.Frame();
  int ticks = 0;
  const auto ticking = time.OnSecondPass.Subscribe({&time, [&] { ++ticks; }});
  world.Pass(60);
  EXPECT_EQ(ticks, 1);
  world.Frame();
  EXPECT_EQ(ticks, 1);
  time.SetTimeActionsEnabled(false);
  world.Pass(5);
  EXPECT_EQ(ticks, 1);
  EXPECT_EQ(time.CurrentTimeInSeconds(), Start + 65) << "the clock goes on";
}

TEST(TimeServiceTest, TheDayEndsAtMidnightWhereThePlayerIs) {
  ServiceWorld world;
  auto& time = TimeService::Instance();
  Clock::Instance().SetLocalOffset(std::chrono::hours(3));
  world.Pass(Start % 86400 ? 86400 - Start % 86400 : 0);  // midnight in UTC
  world.Pass(3600);
  EXPECT_EQ(time.LeftLocalTimeUntilNextMidnightInSeconds(), 20 * 3600);
  world.Pass(20 * 3600);
  EXPECT_EQ(time.LeftLocalTimeUntilNextMidnightInSeconds(), 0) << "the last second of the day still shows it";
  world.Pass(1);
  EXPECT_EQ(time.LeftLocalTimeUntilNextMidnightInSeconds(), 86399);
  world.Pass(-86400);
  EXPECT_EQ(time.LeftLocalTimeUntilNextMidnightInSeconds(), 86399) << "the clock was set back";
}

// Two minutes are forgiven between two answers of the server; the clock follows the server in any case.
TEST(TimeServiceTest, NoticesThatTheDevicesClockWasMoved) {
  ServiceWorld world;
  auto& time = TimeService::Instance();
  const struct {
    int64_t Difference;
    bool IsAnomaly;
  } answers[] = {{100, false}, {220, false}, {99, true}, {99, false}};
  for (const auto& [difference, isAnomaly] : answers) {
    const int64_t server = TimeUtils::CurrentUtcTimeInSeconds() - difference;
    EXPECT_EQ(time.UpdateServerTime(server), isAnomaly) << difference;
    world.Frame();
    EXPECT_EQ(time.CurrentTimeInSeconds(), server);
  }
}

TEST(TimeServiceTest, NothingIsSurelyPastBeforeAServerHasSaidSo) {
  BackendWorld world;
  const auto& time = TimeService::Instance();
  const int64_t now = TimeUtils::CurrentUtcTimeInSeconds();
  EXPECT_FALSE(time.IsSurelyPast(now - 7200));
  TimeService::Instance().OnServerTime(now - 3600);  // the device is ahead
  EXPECT_TRUE(time.IsSurelyPast(now - 7200));
  EXPECT_FALSE(time.IsSurelyPast(now));
  world.Engine().NotifyPause(true);  // to set his clock
  world.Frame();
  world.Engine().NotifyPause(false);
  world.Frame();
  EXPECT_FALSE(time.IsSurelyPast(now - 7200));
}

TEST(TimerServiceTest, CallsWhatIsDueInOrder) {
  ServiceWorld world;
  world.Frame();
  auto& timers = TimerService::Instance();
  Told();
  const auto add = [&](const char* id, int64_t in) {
    timers.RegisterAction(id, TimeService::Instance().CurrentTimeInSeconds() + in,
                          {&timers, [id, in] { Say(fmt::format("{} after {}", id, in)); }});
  };
  add("past", -1);
  add("b", 50);
  add("a", 50);
  add("a", 50);
  add("a", 100);
  add("a", 200);
  timers.DeregisterAction("a");
  world.Pass(120);
  EXPECT_THAT(Told(), ElementsAre("b after 50", "a after 100"));
  world.Pass(120);
  EXPECT_THAT(Told(), ElementsAre("a after 200"));
}
}  // namespace
}  // namespace game
