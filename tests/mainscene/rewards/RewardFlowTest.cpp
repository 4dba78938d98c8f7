#include <gtest/gtest.h>

#include "engine/text/TextRenderer.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "mainscene/rewards/ShopClaimAnimation.h"
#include "mainscene/settings/SettingsDialog.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum InventoryType;

namespace {
struct RewardFlowTest : testing::Test {
  RewardFlowTest() {
    InventoryService::Instance().SetItemAmount(Coin, 100);
    ClaimService::Instance().ClaimRewards(Rewards, [] {}, {.IsSeenArriving = true});
  }
  static std::string ShownCoins() {
    return MainSceneUI::Instance().TopPanel().Coins().Object().GetInTree<TextRenderer>()->Text();
  }
  Callback<> Done() {
    return {&Game.Root(), [this] { IsDone = true; }};
  }
  void ExpectAllCounted() {
    Game.Run(1.5);  // the last coins land
    EXPECT_EQ(ShownCoins(), "150");
    EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
    EXPECT_FALSE(MainSceneStateService::Instance().PlayButtonLock.IsLocked());
    const FlowTaskLane& lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
    EXPECT_FALSE(lane.ConsumeLock.IsLocked() || lane.TaskLock.IsLocked()) << "no popup would come any more";
    for (const auto& reward : Rewards)
      EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(reward.RewardType), 0) << reward.ToString();
  }

  const std::vector<RewardData> Rewards = {
      {Coin, 20}, {MagnetBooster, 2}, {UnlimitedLife, 1800}, {Coin, 30}, {Star, 0}};
  HeadlessGame Game{{.Level = 12}};
  bool IsDone = false;
};

TEST_F(RewardFlowTest, WhatWasWonIsCountedWhenItArrives) {
  GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = Rewards, .OnClaimed = Done()});
  Game.Run(3);
  EXPECT_FALSE(IsDone) << "it waits for the player";
  EXPECT_EQ(ShownCoins(), "100");
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return IsDone; });
  ExpectAllCounted();
}

TEST_F(RewardFlowTest, HeartsThatFoundNoRoomTakeNoneAway) {
  const std::vector<RewardData> hearts = {{Life, 3}};
  InventoryService::Instance().SetItemAmount(Life, 4);
  ClaimService::Instance().ClaimRewards(hearts, [] {}, {.Reason = ClaimReason{"Race"}});
  GenericRewardFlowController::Start("Dialogs/RewardDialog",
                                     {.Rewards = hearts, .Claim = "Race", .ShouldAddDelayedRewards = true});
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(Life), 1);
}

TEST_F(RewardFlowTest, TheCounterWaitsForAllClaimsThatAreShownTogether) {
  const std::vector<RewardData> step = {{UndoBooster, 2}}, all = {{UndoBooster, 2}, {UndoBooster, 2}};
  for (int i = 0; i < 2; ++i) ClaimService::Instance().ClaimRewards(step, [] {}, {.Reason = ClaimReason{"Race"}});
  GenericRewardFlowController::Start("Dialogs/RewardDialog",
                                     {.Rewards = all, .Claim = "Race", .ShouldAddDelayedRewards = true});
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(UndoBooster), 4);
}

TEST_F(RewardFlowTest, AChestThrowsThemOut) {
  GenericRewardFlowController::Start("Dialogs/ChestDialog", {.Rewards = Rewards, .OnClaimed = Done()});
  Game.Run(1.75);  // the last one has arrived, and a tap counts from now on
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return IsDone; });
  ExpectAllCounted();
}

TEST_F(RewardFlowTest, BoughtThingsComeWithoutADialog) {
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, ShopClaimAnimation::Play(Rewards),
                                      {.OnCompleted = Done()});
  Game.RunUntil([&] { return IsDone; });
  ExpectAllCounted();
}

TEST_F(RewardFlowTest, AboveAnotherDialogTheyOnlyShrinkAway) {
  SettingsDialog::Open();
  Game.Run(1);
  GenericRewardFlowController::Start("Dialogs/RewardDialog",
                                     {.Rewards = Rewards, .OnClaimed = Done(), .IsOverlay = true});
  Game.Run(3);
  const int dialogOrder =
      Game.TopDialog<RewardDialogBase>()->DialogSortingOrder() * DialogService::DialogMaxRendererCount;
  const auto shown = Game.Root().GetAllInTree<RewardDisplay>();
  EXPECT_EQ(shown.size(), 3);
  for (const auto* reward : shown)
    EXPECT_GT(reward->Object().GetInTree<Renderer>()->Order(), dialogOrder) << "not behind the dialog";
  Game.TapInDialog("Touch");
  Game.Run(0.1);
  EXPECT_TRUE(IsDone) << "nobody waits for them";
  EXPECT_EQ(ShownCoins(), "150");
  Game.Run(0.5);
  EXPECT_TRUE(Game.TopDialog<SettingsDialog>());
  EXPECT_TRUE(Game.Root().GetAllInTree<RewardDisplay>().empty());
}

TEST_F(RewardFlowTest, WhoeverClosesAllDialogsStopsNoReward) {
  GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = Rewards, .OnClaimed = Done()});
  Game.Run(1);
  DialogService::Instance().CloseAllDialogsSilent();
  Game.RunUntil([&] { return IsDone; });
  ExpectAllCounted();
}

TEST_F(RewardFlowTest, TheNextHomeScreenShowsWhatTheLastOneDidNot) {
  for (const double seconds : {1.0, 2.5}) {  // before the tap, and in the middle of the flight
    GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = Rewards, .OnClaimed = Done()});
    Game.Run(1);
    if (seconds > 2) Game.TapInDialog("Touch");
    Game.Run(seconds - 2);
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    EXPECT_FALSE(IsDone);
    ExpectAllCounted();
  }
}
}  // namespace
}  // namespace game
