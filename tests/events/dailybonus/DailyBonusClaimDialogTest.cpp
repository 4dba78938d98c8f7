#include "events/dailybonus/DailyBonusClaimDialog.h"

#include <gtest/gtest.h>

#include "engine/desk/DeskAnalyticsLibrary.h"
#include "events/dailybonus/DailyBonusService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
// Every reward has another type, so that the first type of which three lie open must be the one that was won.
TEST(DailyBonusClaimDialog, ThreeAlikeAreWonAlsoWhenTheBoardWasClosedMeanwhile) {
  HeadlessGame game({.Level = 21});
  auto& bonus = DailyBonusService::Instance();
  bonus.InformDailyBonusAvailability(true);
  auto* tile = MenuDisplayService::Instance().FindDisplay(DisplayType::DailyBonus);
  ASSERT_TRUE(tile && tile->Active());
  game.Run(2);
  game.Tap(tile->Object());
  ASSERT_TRUE(game.TopDialog<DailyBonusClaimDialog>());
  std::map<InventoryType, int> owned;
  const DailyBonusStateData board = *DailyBonusService::Board();
  for (const auto& reward : board.BoardRewards)
    owned[reward.RewardData.RewardType] = InventoryService::Instance().GetItemAmount(reward.RewardData.RewardType);

  int opened = 0;
  while (bonus.IsEligible() && opened < 12) {
    game.TapInDialog(fmt::format("Content/Gift{}", ++opened));
    if (opened != 2) continue;
    game.TapInDialog("Content/Close");
    game.Run(0.5);
    game.Tap(tile->Object());
    EXPECT_EQ(std::ranges::count(std::vector(DailyBonusService::Board()->RevealedGifts), 1), 2);
  }
  game.Run(0.05);
  const auto told = DeskAnalyticsLibrary::Instance().Events();
  EXPECT_EQ(std::ranges::count(told, "DailyBonusClaim", &AnalyticsLibrary::Event::Name), 1);
  EXPECT_GE(opened, 3);
  EXPECT_LE(opened, 9);
  EXPECT_FALSE(DailyBonusService::Board());
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<DailyBonusClaimDialog>()) << "nobody closes it while it celebrates";
  game.Run(8);
  EXPECT_FALSE(game.TopDialog<DailyBonusClaimDialog>());
  int won = 0;
  for (const auto& [reward, weight] : board.BoardRewards) {
    const int gained = InventoryService::Instance().GetItemAmount(reward.RewardType) - owned[reward.RewardType];
    if (gained) EXPECT_EQ(gained, reward.Amount);
    won += gained != 0;
    EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(reward.RewardType), 0);
  }
  EXPECT_EQ(won, 1);
  EXPECT_FALSE(tile->Active());
}
}  // namespace
}  // namespace game
