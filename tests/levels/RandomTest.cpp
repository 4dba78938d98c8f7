#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
using testing::ElementsAre;

namespace {
std::vector<int> Draw(IRandom& random, int count, int min, int max) {
  std::vector<int> drawn;
  while (count-- > 0) drawn.push_back(random.Next(min, max));
  return drawn;
}
}  // namespace

TEST(LevelRandom, ASeedGivesTheSameNumbersOnEveryMachine) {
  TarvoXorShiftRandom random(963);
  EXPECT_THAT(Draw(random, 5, 0, 100), ElementsAre(72, 39, 79, 27, 94));
  TarvoXorShiftRandom negative(-5);
  // Every kind of draw, bit for bit: other levels would come out of the same files if one of these changed.
  EXPECT_EQ(negative.Next(), 335541798);
  EXPECT_EQ(negative.Next(-4.175f, 4.175f), -4.142400741577148f);
  EXPECT_EQ(negative.NextDouble(), 0.0030047758482396603);
}

TEST(LevelRandom, BoundsMayStandInAnyOrder) {
  TarvoXorShiftRandom random(7);
  for (const int drawn : Draw(random, 200, 10, 5)) {
    EXPECT_GE(drawn, 5);
    EXPECT_LT(drawn, 10);
  }
  EXPECT_EQ(random.Next(4, 4), 4);
}

TEST(LevelRandom, EveryDrawIsOneStepAndCanBeSkipped) {
  TarvoXorShiftRandom drawn(1926), skipped(1926);
  drawn.Next();
  drawn.Next(0.f, 1.f);
  drawn.NextDouble();
  skipped.Shift(3);
  skipped.Shift(0);
  skipped.Shift(-2);
  EXPECT_EQ(drawn.Next(), skipped.Next());
}

TEST(LevelRandom, SeedZeroGivesTheLowerBoundForEver) {
  TarvoXorShiftRandom random(0);
  EXPECT_THAT(Draw(random, 3, 5, 50), ElementsAre(5, 5, 5));
  EXPECT_EQ(random.Next(2.f, 3.f), 2.f);
}
}  // namespace game
