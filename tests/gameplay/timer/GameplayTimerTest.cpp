#include "gameplay/timer/GameplayTimer.h"

#include <gtest/gtest.h>

#include "engine/text/TextRenderer.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameTimerService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
TEST(TimerOfALevel, WarnsAndFreezesInSight) {
  HeadlessGame game({.Level = 12});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  auto& time = GameTimerService::Instance();
  SceneObject& view = GameplayUIService::Instance().TopPanel().Timer().Object();
  const auto blinksWithin = [&](double seconds) {
    float most = 0;
    for (double at = 0; at < seconds; at += 1.0 / 60) {
      game.Frame();
      const auto& warning = *view.Find("Warning/Left")->Get<SpriteRenderer>();
      if (warning.IsEnabled()) most = std::max(most, warning.Alpha());
    }
    return most > 0.5f;
  };
  const auto shown = [&](const char* bar) { return view.Find(bar)->Get<TextRenderer>()->Text(); };

  time.OverrideTimerData(120, 35);
  EXPECT_FALSE(blinksWithin(1));
  time.OverrideTimerData(120, 30.1f);
  EXPECT_TRUE(blinksWithin(1));
  EXPECT_EQ(shown("Bar/Text"), "0:30");
  game.Run(0.5);
  EXPECT_FALSE(blinksWithin(1)) << "once at 30 seconds";
  time.OverrideTimerData(120, 10.1f);
  game.Run(3);
  EXPECT_TRUE(blinksWithin(1)) << "all the time below 10";
  time.AddTime(15);
  game.Run(0.3);
  EXPECT_FALSE(blinksWithin(1)) << "there is time again";

  const float left = time.GetRemainingTime();
  time.Freeze(3, {});
  time.Freeze(2, {});
  game.Run(1);
  EXPECT_FALSE(view.Find("Bar")->IsActive());
  EXPECT_EQ(shown("FreezeBar/Text"), "4") << "two freezes add up";
  EXPECT_EQ(time.GetRemainingTime(), left);
  game.Run(4.5);
  EXPECT_TRUE(view.Find("Bar")->IsActive());
  EXPECT_LT(time.GetRemainingTime(), left);
}
}  // namespace
}  // namespace game
