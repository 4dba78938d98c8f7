#include "engine/core/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace engine;

namespace {
TEST(Clock, FollowsTheDeviceIntoAnotherCountry) {
  const Clock clock(true);
  for (const auto& [zone, hours] : {std::pair{"AAA5", -5}, {"BBB-9", 9}}) {
    setenv("TZ", zone, 1);
    EXPECT_EQ(clock.LocalOffset(), std::chrono::hours(hours));
  }
  unsetenv("TZ");
}
}  // namespace
