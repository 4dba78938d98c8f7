#include "mainscene/journey/PackJourneyItemUnlockedDialog.h"

#include <gtest/gtest.h>

#include "gameplay/items/ItemModel.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/journey/PackJourneyItems.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
TEST(PackJourneyItemUnlockedDialog, ShowsTheThingsOfANewPackAndLetsThePlayerGoOn) {
  HeadlessGame game({.Level = 200});
  game.Run(2);
  UserService::Instance().OnLevelWon(3, 1);
  game.Run(4);
  ASSERT_TRUE(game.TopDialog<PackJourneyItemUnlockedDialog>());
  EXPECT_EQ(game.Root().GetAllInTree<MatchItemModel>().size(), 8);
  game.TapInDialog("Touch");
  EXPECT_TRUE(MainSceneStateService::Instance().PlayButtonLock.IsLocked());
  game.Run(3);
  EXPECT_FALSE(game.Root().GetInTree<PackJourneyItems>());
  EXPECT_FALSE(MainSceneStateService::Instance().PlayButtonLock.IsLocked());
}
}  // namespace game
