#include "collection/sets/Celebrations.h"

#include <gtest/gtest.h>

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionContent.h"
#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/sets/CollectionSetCompletedDialog.h"
#include "collection/sets/CollectionStageCompletedDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/ClaimService.h"
#include "social/profile/ProfileService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/collection/CollectionGame.h"

namespace game {
namespace {
void ComeHome(HeadlessGame& game) {
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
}

// A set may be completed at a moment when it cannot be celebrated.
TEST(Celebrations, ACompletedSetIsPaidAtOnceAndShownByTheNextHomeScreen) {
  CollectionGame game({.Cards = CollectionWorld::Sets(1, {104}), .HasSeenStartDialog = true});
  const int coins = InventoryService::Instance().Coins();
  Season().Change([](auto&) { Cards().AddCards(std::vector{104}); });
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 100);
  CollectionContent::Instance().Drop();
  Celebrations::Register();
  game.Run(2);
  EXPECT_FALSE(game.TopDialog<CollectionSetCompletedDialog>()) << "its cards are not loaded yet";
  ComeHome(game);
  game.RunUntil([&] { return game.TopDialog<CollectionSetCompletedDialog>(); });
  game.TapUntil([&] { return !DialogService::Instance().IsAnyActiveDialog(); });
  ComeHome(game);
  game.Run(5);
  EXPECT_FALSE(game.TopDialog<CollectionSetCompletedDialog>()) << "once";
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 100);
}

TEST(Celebrations, ASeasonThatIsOverSaysGoodbyeAfterItsLastStage) {
  CollectionGame game({.Cards = CollectionWorld::Sets(15), .HasSeenStartDialog = true});
  game.ExpectError("ClaimProfileItemCommand failed");  // there is no server
  CollectionWorld::Arrive(CollectionWorld::Id, CollectionWorld::Data(), -5);
  ComeHome(game);
  game.RunUntil([&] { return game.TopDialog<CollectionStageCompletedDialog>(); });
  game.TapUntil([&] { return game.TopDialog<CollectionBookendDialog>(); });
}

TEST(Celebrations, TheGoldenStageEndsAtHome) {
  CollectionGame game({.Cards = CollectionWorld::Sets(15), .Stage = 1, .HasSeenStartDialog = true});
  for (int i = 0; i < 2; ++i)
    game.ExpectError("ClaimProfileItemCommand failed");  // a badge for each stage, and no server
  ComeHome(game);
  game.RunUntil([&] { return game.TopDialog<CollectionStageCompletedDialog>(); });
  game.TapUntil([&] { return !DialogService::Instance().IsAnyActiveDialog(); });
  game.Run(5);
  EXPECT_TRUE(MainSceneUI::Instance().Pages().IsPageActive(Pages::HomePageIndex));
}

TEST(Celebrations, AFullAlbumGivesItsBadge) {
  CollectionGame game({.Cards = CollectionWorld::Sets(15), .HasSeenStartDialog = true});
  game.ExpectError("ClaimProfileItemCommand failed");  // there is no server
  ComeHome(game);
  game.RunUntil([&] { return game.TopDialog<CollectionStageCompletedDialog>(); });
  EXPECT_EQ(Season().CurrentPrestige(), 1) << "whatever happens now";
  const int badge = CardLooks::BadgeId(0);
  auto& dialog = game.TopDialog<CollectionStageCompletedDialog>()->Object();
  game.TapUntil([&] { return dialog.Find("Content/Wear")->IsActive(); });
  game.TapInDialog("Content/Wear");
  game.RunUntil([&] { return ProfileService::Instance().PlayerProfileViewModel().BadgeId == badge; });
  game.TapUntil([&] { return !DialogService::Instance().IsAnyActiveDialog(); });
}
}  // namespace
}  // namespace game
