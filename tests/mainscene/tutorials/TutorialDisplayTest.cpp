#include "mainscene/tutorials/TutorialDisplay.h"

#include <gtest/gtest.h>

#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
TEST(TutorialDisplay, ANewTileIsExplainedAfterTheNextLevelAndOnlyOnce) {
  HeadlessGame game({.Level = 20});
  DailyBonusService::Instance().InformDailyBonusAvailability(true);
  const auto winAndComeHome = [&] {
    const auto win = [] {
      UserService::Instance().OnLevelStart();
      UserService::Instance().OnLevelWon(3, 1);
    };
    SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = win});
    game.RunUntilSceneIsOpen();
  };
  const auto isTeaching = [] { return MainSceneTutorialService::Instance().IsTutorialActive(); };
  winAndComeHome();
  game.RunUntil(isTeaching);
  game.Run(2);
  game.Tap(Vec3(0, -6, 0));
  game.PressBack();
  EXPECT_TRUE(isTeaching()) << "only the tile can be touched";

  game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::DailyBonus)->Object());
  ASSERT_TRUE(game.TopDialog<GenericStepTutorialDialog>());
  game.Run(3);
  game.TapInDialog("Continue");
  game.Run(0.5);
  ASSERT_TRUE(game.TopDialog<DailyBonusClaimDialog>()) << "what the tap leads to otherwise";
  game.TapInDialog("Content/Close");
  game.Run(1);
  EXPECT_FALSE(isTeaching());
  winAndComeHome();
  game.Run(5);
  EXPECT_FALSE(isTeaching());
}
}  // namespace
}  // namespace game
