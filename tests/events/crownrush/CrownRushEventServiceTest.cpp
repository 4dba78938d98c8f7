#include "events/crownrush/CrownRushEventService.h"

#include <gtest/gtest.h>

#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/UserService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
TEST(CrownRushEventService, WinsInARowAddJewelsAndALossTakesThem) {
  ServiceWorld world;
  auto& crown = CrownRushEventService::Instance();
  crown.Initialize();
  auto& user = UserService::Instance();
  InventoryService::Instance().SetCurrentLevel(17);
  const auto win = [&] {
    user.OnLevelStart();
    user.OnLevelWon(3, 1);
    return crown.CurrentStage();
  };
  EXPECT_EQ(win(), 0) << "at level 18";
  for (const int stage : {1, 2, 3, 4, 5, 5}) EXPECT_EQ(win(), stage);

  user.OnLevelStart();
  EXPECT_EQ(crown.CurrentStage(), 5) << "they count in the level";
  EXPECT_EQ(InventoryUserTypeHelper::Instance().CrownRushStage(), 0) << "and are gone for who closes the game";
  crown.OnMainSceneInitialize();
  EXPECT_EQ(InventoryUserTypeHelper::Instance().CrownRushStage(), 5) << "but not where the server has called him home";
  user.OnLevelStart();
  crown.OnLevelResume();
  EXPECT_EQ(crown.CurrentStage(), 5) << "and not where the level goes on";
  user.OnLevelStart();
  EXPECT_EQ(crown.CurrentStage(), 0) << "what is at risk cannot be taken along into another level";
  crown.OnLevelResume();
  user.OnLevelLost();
  EXPECT_EQ(crown.CurrentStage(), 0);

  crown.ForceSetStage(7);
  EXPECT_EQ(crown.CurrentStage(), 5);
  crown.OnTimeHack();
  EXPECT_EQ(crown.CurrentStage(), 0);

  user.OnLevelStart();
  crown.ForceSetStage(CrownRushEventService::MaxStage);
  user.OnLevelWon(3, 1);
  EXPECT_EQ(crown.CurrentStage(), 5) << "a present came during the level";

  crown.ForceSetStage(2);
  user.OnLevelStart();
  crown.ForceSetStage(CrownRushEventService::MaxStage);
  crown.OnLevelResume();
  crown.OnMainSceneInitialize();
  EXPECT_EQ(crown.CurrentStage(), 5) << "and stays where a killed level cannot go on";
}
}  // namespace
}  // namespace game
