#include "collection/packs/PackShow.h"

#include <gtest/gtest.h>

#include "collection/packs/CardRewardView.h"
#include "collection/packs/HomePageCrateRewardService.h"
#include "foundation/app/ApplicationStateService.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/home/LevelWonAnimationFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/DelayedRewardService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/collection/CollectionGame.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
using enum InventoryType;

// Shows these packs as if they had just been opened. Their double cards have brought `ducks`.
Task Show(int ducks, CardPacks::Results packs) {
  DelayedRewardService::Instance().IncreaseDelayedReward(Duck, ducks);
  return ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                             PackShow::Play(std::move(packs), Vec3(0)));
}
constexpr auto WinAHardLevel = [] {
  ApplicationStateService::Instance().LastShownCrateData = HomePageCrateData{.Difficulty = 1, .LevelIndex = 40};
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(3, 0);
  std::make_shared<LevelWonAnimationFlowTask>(std::map<int, int>{{4, 3}}, 0)->Register();
};
void ExpectNothingHeld() {
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_FALSE(CameraService::Instance().Container().Find("ModalBackdrop")->IsActive()) << "the dark stays";
  EXPECT_FALSE(MainSceneStateService::Instance().PlayButtonLock.IsLocked());
  EXPECT_FALSE(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.IsLocked());
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(Duck), 0);
}

TEST(PackShow, ThePackOfAHardLevelComesOutOfItsCrate) {
  CollectionGame game;
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = WinAHardLevel});
  game.RunUntilSceneIsOpen();
  const auto cards = [&] { return game.Root().GetAllInTree<CardRewardView>().size(); };
  game.RunUntil([&] { return cards() > 0; });
  EXPECT_EQ(cards(), 2) << "as many as are in the pack of a hard level";
  int owned = 0;
  for (const Card& card : Cards().AllCards()) owned += Cards().GetCardAmount(card.Id);
  EXPECT_EQ(owned, 2) << "they were his before he saw them";
  game.TapUntil([&] { return cards() == 0; });
  game.Run(0.1);
  ExpectNothingHeld();  // the next crate has come meanwhile
}

// The home screen may be replaced before it has shown everything, as after a full sync.
TEST(PackShow, WhatOneHomeScreenCouldNotShowComesOnTheNext) {
  CollectionGame game;
  const auto cards = [&] { return game.Root().GetAllInTree<CardRewardView>().size(); };
  const auto comeHome = [&](Callback<> onScopeCreated = {}) {
    SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = std::move(onScopeCreated)});
    game.RunUntilSceneIsOpen();
  };
  const std::vector<RewardData> rewards = {{Pack3, 1}};
  ClaimService::Instance().ClaimRewards(rewards, [] {}, {.Reason = ClaimReason{"Race"}});
  GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = rewards, .Claim = "Race"});
  game.Run(2);
  game.TapInDialog("Touch");  // the dialog closes
  comeHome();
  game.RunUntil([&] { return cards() == 3; });
  game.TapUntil([&] { return cards() == 0; });

  comeHome(WinAHardLevel);
  game.Run(0.5);  // the things fall into the crate
  comeHome();
  game.RunUntil([&] { return cards() == 2; });
}

// The other rewards make room for the pack, and fly when it has been opened. A popup that waits comes after them.
TEST(PackShow, APackAmongOtherRewardsIsOpenedBeforeTheyFly) {
  CollectionGame game;
  game.Run(2);
  game.PressBack();  // opens the question whether to leave
  DialogFlowTask::Register(MainSceneFlowTaskOrder::RiriDudaJoin, [] { SettingsDialog::Open(); });
  game.Run(0.5);
  DialogService::Instance().CloseAllDialogsSilent();
  const int coins = InventoryService::Instance().Coins();
  const std::vector<RewardData> rewards = {{Coin, 50}, {Pack3, 1}, {MagnetBooster, 1}};
  ClaimService::Instance().ClaimRewards(rewards, [] {}, {.Reason = ClaimReason{"Race"}, .IsSeenArriving = true});
  const Task flow = GenericRewardFlowController::Start("Dialogs/RewardDialog", {.Rewards = rewards, .Claim = "Race"});
  game.Run(2);
  game.TapInDialog("Touch");
  const auto cards = [&] { return game.Root().GetAllInTree<CardRewardView>().size(); };
  game.RunUntil([&] { return cards() == 3; });
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(Coin), 50) << "they have not arrived yet";
  game.TapUntil([&] { return flow.IsCompleted() || HeadlessGame::TopDialog<SettingsDialog>(); });
  EXPECT_TRUE(flow.IsCompleted());
  game.RunUntil([] { return HeadlessGame::TopDialog<SettingsDialog>(); });
  game.PressBack();
  game.Run(1.5);  // the last coins land
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 50);
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(Coin), 0);
  ExpectNothingHeld();
}

// Whatever cards are in a pack, and however fast the player taps.
TEST(PackShow, EveryPackEnds) {
  CollectionGame game;
  for (const double patience : {0.3, 6.0}) {
    const Task show = Show(2, {{.Pack = Pack2, .Cards = {{101, false}, {109, true}}},
                               {.Pack = PackGold, .Cards = {{9999, true}, {102, false}}},  // one that nobody knows
                               {.Pack = Pack3, .Cards = {{9999, true}}},
                               {.Pack = WildCard, .Cards = {{204, true}}}});
    game.Run(patience);
    EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(Duck), 2) << "the counter waits for the ducks";
    game.TapUntil([&] { return show.IsCompleted(); });
    ExpectNothingHeld();
  }
}

TEST(PackShow, WhoeverClosesAllDialogsLeavesNothingBehind) {
  CollectionGame game;
  for (const double seconds : {0.5, 3.0, 7.0}) {
    const Task show = Show(12, {{.Pack = Pack4, .Cards = {{101, false}, {102, false}, {103, true}, {109, false}}}});
    game.Run(seconds);
    if (seconds > 6) game.PressBack();
    game.Run(1);
    DialogService::Instance().CloseAllDialogsSilent();
    game.Run(0.2);
    EXPECT_TRUE(show.IsCompleted());
    ExpectNothingHeld();
  }
}
}  // namespace
}  // namespace game
