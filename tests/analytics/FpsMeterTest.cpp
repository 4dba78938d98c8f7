#include "analytics/FpsMeter.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/support/GameWorld.h"

namespace game {
TEST(FpsMeterCalculator, MakesOneValueOfEachSecond) {
  const struct {
    std::vector<std::pair<int, float>> Frames;  // how many, and how many seconds each of them takes
    const char* Statistics;                     // average, longest and shortest, seconds below 50 and 20
  } cases[] = {{{{61, 1 / 60.f}}, "60 60 60 0 0"},
               {{{61, 1 / 60.f}, {41, 1 / 40.f}}, "50 60 40 1 0"},
               {{{10, 0.25f}}, "4 4 4 2 2"},
               {{{1001, 0.001f}}, "300 300 300 0 0"},
               {{{30, 1 / 60.f}}, "0 0 99999 0 0"}};
  for (const auto& [frames, statistics] : cases) {
    FpsMeterCalculator meter;
    for (const auto& [count, seconds] : frames)
      for (int i = 0; i < count; ++i) meter.CalculateFps(seconds);
    const FpsStatistics fps = meter.GetStatistics();
    EXPECT_EQ(fmt::format("{:.0f} {} {} {} {}", fps.AverageFps, fps.MaxFps, fps.MinFps, fps.Under50Fps, fps.Under20Fps),
              statistics);
    meter.Reset();
    EXPECT_EQ(meter.GetStatistics().Duration, 0);
  }
}

TEST(FpsMeter, LeavesOutTheTimeThatTheGameSleeps) {
  GameWorld world({ServiceScopeType::ApplicationScope});
  FpsMeter& meter = FpsMeter::Instantiate(ServiceScopeType::ApplicationScope);
  meter.StartMeter();
  world.Run(2.5);
  for (const bool sleeps : {true, false}) {  // a window sleeps within a frame, a phone between two
    world.Engine().NotifyPause(sleeps);
    world.Frame(3600);
  }
  world.Run(1.5);
  EXPECT_NEAR(meter.GetStatistics().Duration, 4, 0.1);
}
}  // namespace game
