#include "mainscene/tutorials/TeamTutorialDialog.h"

#include <gtest/gtest.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/tutorials/TeamTutorialFlowTask.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"
#include "ui/dialogs/system/QuitGameDialog.h"

namespace game {
namespace {
TEST(TeamTutorialDialog, ComesAfterAFewLevelsToPlayersWithoutATeam) {
  const ServiceWorld world;
  for (const int level : {19, 40, 220, 320, 1020}) EXPECT_TRUE(TeamTutorialDialog::ShouldShow(level)) << level;
  for (const int level : {20, 121, 219, 230}) EXPECT_FALSE(TeamTutorialDialog::ShouldShow(level)) << level;
  UserPropertiesDao::Instance().TeamId.Set(7);
  EXPECT_FALSE(TeamTutorialDialog::ShouldShow(19));
  UserPropertiesDao::Instance().TeamId.Set(0);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  EXPECT_FALSE(TeamTutorialDialog::ShouldShow(19));
}

TEST(TeamTutorialDialog, LeadsToTheTeamsWhereTheBackKeyWorks) {
  HeadlessGame game({.Level = 24});
  std::make_shared<TeamTutorialFlowTask>()->Register();
  game.RunUntil([] { return HeadlessGame::TopDialog<TeamTutorialDialog>(); }, 10);
  game.TapInDialog("Content/Join");
  game.RunUntil([] { return MainSceneUI::Instance().Pages().IsPageActive(Pages::SocialPageIndex); }, 10);
  game.Run(1);
  game.PressBack();
  EXPECT_TRUE(HeadlessGame::TopDialog<QuitGameDialog>());
}
}  // namespace
}  // namespace game
