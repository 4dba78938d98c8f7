#include "engine/core/Random.h"

#include <gtest/gtest.h>

#include <vector>

using namespace engine;

namespace {
TEST(Random, RepeatsItselfOnlyWithoutAWindow) {
  const auto draw = [](bool headless) {
    Random random(headless);
    std::vector<int> drawn(8);
    for (int& each : drawn) each = random.Int(0, 1000);
    return drawn;
  };
  EXPECT_EQ(draw(true), draw(true));
  EXPECT_NE(draw(false), draw(false)) << "or each start of the game would bring the same";
}
}  // namespace
