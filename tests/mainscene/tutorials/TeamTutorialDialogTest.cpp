#include "mainscene/tutorials/TeamTutorialDialog.h"

#include <gtest/gtest.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/device/Device.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
TEST(TeamTutorialDialog, ComesAfterAFewLevelsToPlayersWithoutATeam) {
  const ServiceWorld world;
  for (const int level : {19, 40, 220, 320, 1020}) EXPECT_TRUE(TeamTutorialDialog::ShouldShow(level)) << level;
  for (const int level : {20, 121, 219, 230}) EXPECT_FALSE(TeamTutorialDialog::ShouldShow(level)) << level;
  UserPropertiesDao::Instance().TeamId.Set(7);
  EXPECT_FALSE(TeamTutorialDialog::ShouldShow(19));
  UserPropertiesDao::Instance().TeamId.Set(0);
  Device::Instance().SetNetwork(Reachability::None);
  EXPECT_FALSE(TeamTutorialDialog::ShouldShow(19));
}
}  // namespace
}  // namespace game
