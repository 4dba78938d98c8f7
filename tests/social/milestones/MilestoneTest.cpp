#include <gmock/gmock.h>

#include <filesystem>

#include "database/dao/ProfileDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "levels/packs/PackJourneyService.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/milestones/MilestoneRewardDialog.h"
#include "social/profile/ProfileService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
int Amount(InventoryType type) {
  return InventoryService::Instance().GetItemAmount(type);
}
// The player knows all packs of things already, so that none of them is shown first.
void WinLevel() {
  InventoryService::Instance().SetItemAmount(InventoryType::LastSeenPackId,
                                             PackJourneyService::Instance().GetAllItemPacks().back()->PackIndex);
  InventoryService::Instance().SetItemAmount(InventoryType::LastPackSeenLevel, 1);
  UserService::Instance().OnLevelWon(3, 0);
}

TEST(Milestone, SomeLevelsBringFramesAndThousandsRewards) {
  const struct {
    int Level, Rewards;
    bool HasFrame;
  } table[] = {{99, 0, false}, {100, 0, true}, {1000, 1, true}, {6000, 1, false}, {6001, 0, false}};
  for (const auto& row : table) {
    SCOPED_TRACE(row.Level);
    HeadlessGame game({.Level = row.Level - 1});
    game.Run(2);
    const int magnets = Amount(InventoryType::MagnetBooster);
    WinLevel();
    EXPECT_EQ(Amount(InventoryType::MagnetBooster), magnets + row.Rewards);
    EXPECT_EQ(ProfileDao::Instance().ClaimedAnyFrames(), row.HasFrame);
    game.Run(4);
    EXPECT_EQ(bool(game.TopDialog<MilestoneRewardDialog>()), row.Rewards || row.HasFrame);
  }
}

TEST(Milestone, TheFrameIsEquippedWhenItHasArrivedAndThenTheRewardsFly) {
  HeadlessGame game({.Level = 999});
  game.Run(2);
  int changes = 0;
  const Subscription changed = ProfileService::Instance().OnModelChange.Subscribe(
      {&ProfileService::Instance(), [&](const auto&) { ++changes; }});
  WinLevel();
  game.RunUntil([&] { return game.TopDialog<MilestoneRewardDialog>(); });
  game.PressBack();
  game.TapInDialog("Touch");
  game.TapInDialog("Content/FramePart/Equip");
  game.Run(0.1);
  ASSERT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(ProfileDao::Instance().ProfileFrameId(), 5);
  const auto event = DeskAnalyticsLibrary::Instance().Events().back();
  EXPECT_EQ(event.Name + *event.Text1 + *event.Text2 + *event.Text3, "MilestoneClaim115");
  EXPECT_EQ(changes, 0);
  game.RunUntil([&] { return changes == 1; });
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 100);
  game.RunUntil([] { return DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin) == 0; });
}

// What lies on the disk while the level is being won has all of it or nothing.
TEST(Milestone, AKilledGameHasTheLevelWithItsRewardsOrNeither) {
  const FreshFolder top;
  int coins = 0;
  const auto copy = [&](const char* name) { CopyData(top / "first", top / name); };
  {
    HeadlessGame game({.Level = 999, .Data = top / "first"});
    coins = InventoryService::Instance().Coins();
    const Subscription granted = InventoryService::Instance().OnCoinsAmountChanged.Subscribe(
        {&InventoryService::Instance(), [&] { copy("during"); }});
    UserService::Instance().OnLevelWon(3, 0);
    copy("after");
  }
  for (const bool isAfter : {false, true}) {
    HeadlessGame game({.Data = top / (isAfter ? "after" : "during")});
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), isAfter ? 1000 : 999);
    EXPECT_EQ(InventoryService::Instance().Coins(), isAfter ? coins + 100 : coins);
    EXPECT_EQ(ProfileDao::Instance().ClaimedAnyFrames(), isAfter);
  }
}
}  // namespace
}  // namespace game
