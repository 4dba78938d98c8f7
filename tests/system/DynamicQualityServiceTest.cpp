#include "system/DynamicQualityService.h"

#include <gmock/gmock.h>

#include "engine/desk/DeskDevice.h"
#include "engine/drawing/Screen.h"
#include "tests/support/HeadlessGame.h"

namespace game {
using enum QualityLevel;
using testing::ElementsAre;

namespace {
TEST(DynamicQualityServiceTest, FollowsTheFrameRate) {
  HeadlessGame game({.Level = 2});
  auto& service = DynamicQualityService::Instance();
  service.ChangeQuality(QualityMedium);
  std::vector<QualityLevel> changes;
  const auto listening =
      service.OnQualityChanged.Subscribe({&game.Root(), [&](QualityLevel level) { changes.push_back(level); }});
  const auto run = [&](int frames, int perSecond) {
    changes.clear();
    for (int i = 0; i < frames; ++i) game.Frame(1.0 / perSecond);
    return changes;
  };
  run(20, 50);  // forgets what the start has left
  EXPECT_THAT(run(290, 30), ElementsAre());
  EXPECT_THAT(run(600, 50), ElementsAre()) << "the slow frames are forgotten";
  EXPECT_THAT(run(1000, 30), ElementsAre(QualityLow, QualityVeryLow)) << "and no lower";
  EXPECT_EQ(Screen::Instance().Quality(), 0);

  DeskDevice::Instance().SetFreeMemory(200 << 20);
  EXPECT_THAT(run(3700, 60), ElementsAre());
  DeskDevice::Instance().SetFreeMemory(400 << 20);
  EXPECT_THAT(run(3700, 60), ElementsAre(QualityLow));
  EXPECT_THAT(run(3700, 60), ElementsAre(QualityMedium));
  EXPECT_TRUE(Screen::Instance().HasShadows());
  run(310, 30);
  EXPECT_THAT(run(3700, 60), ElementsAre(QualityMedium));
  EXPECT_FALSE(Screen::Instance().HasShadows()) << "it was too slow with them";
}
}  // namespace
}  // namespace game
