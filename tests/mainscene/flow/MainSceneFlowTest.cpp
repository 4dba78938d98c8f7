#include "mainscene/flow/MainSceneFlowService.h"

#include <gmock/gmock.h>

#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Story.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
using enum MainSceneFlowTaskOrder;
using testing::ElementsAre;

struct Show : BaseMainSceneFlowTask {
  Show(MainSceneFlowTaskOrder order, bool locks, const MainSceneFlowRules& rules = {}, float seconds = 1)
      : BaseMainSceneFlowTask(order, rules), Locks(locks), Time(seconds) {
    FollowFlowSpeed();
  }
  bool ShouldLockButtons() override { return Locks; }
  Routine Run() override {
    const bool isLocked = MainSceneStateService::Instance().PlayButtonLock.IsLocked();
    Say(EnumText(MainSceneFlowTaskOrder(Order())) + (isLocked ? " locked" : " free"));
    co_await WaitForSecondsWithTimeMultiplier(Time);
  }
  void Kill() override {
    BaseMainSceneFlowTask::Kill();
    Say(EnumText(MainSceneFlowTaskOrder(Order())) + " killed");
  }
  const bool Locks;
  const float Time;
};
void Add(MainSceneFlowTaskOrder order, bool locks, const MainSceneFlowRules& rules = {}, float seconds = 1) {
  std::make_shared<Show>(order, locks, rules, seconds)->Register();
}

struct MainSceneFlowTest : testing::Test {
  MainSceneFlowTest() {
    Game.Run(2);
    Told();
  }
  HeadlessGame Game{{.Level = 24}};
  MainSceneStateService& State = MainSceneStateService::Instance();
};

TEST_F(MainSceneFlowTest, ThePlayButtonIsLockedUntilTheLastTaskThatLocksIt) {
  Add(ReviewDialog, false);
  Add(TeamChestInfo, true);
  Add(LevelWonAnimation, false);
  Add(TeamTutorial, true, {.ShouldListenMainSceneFlowButtonLockingSystem = false});
  Game.Run(5);
  EXPECT_THAT(Told(), ElementsAre("LevelWonAnimation locked", "TeamTutorial free", "TeamChestInfo locked",
                                  "ReviewDialog free"));
  EXPECT_FALSE(State.PlayButtonLock.IsLocked());
}

TEST_F(MainSceneFlowTest, APopupThatNeverComesLocksNothing) {
  const auto take = [] { DialogFlowTask::Register(TreasureCaveResult, [] {}, {.IsAvailable = [] { return false; }}); };
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = take});
  Game.RunUntilSceneIsOpen();
  Game.Run(0.1);
  EXPECT_FALSE(MainSceneFlowService::Instance().IsFlowTaskIndexToLockSet());
}

TEST_F(MainSceneFlowTest, TasksWaitForWhatTheyName) {
  LockHold logic = State.LogicLock.Hold();
  LockHold lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold();
  Add(SoftUpdate, true);
  Game.Run(1);
  logic.Release();
  Game.Run(1);
  EXPECT_THAT(Told(), ElementsAre());
  lane.Release();
  Game.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("SoftUpdate locked"));
}

TEST_F(MainSceneFlowTest, WhomADialogLeadsToAnotherPageFindsBackToTheTaskThatWaits) {
  auto& home = MainSceneUI::Instance();
  Game.PressBack();  // opens the question whether to leave
  Add(SoftUpdate, true);
  Game.Run(0.5);
  DialogService::Instance().CloseAllDialogsSilent();
  home.ChangePage(Pages::LeaderboardPageIndex, true);
  Game.Run(1);
  Game.Tap(home.BottomPanel().GetButton(Pages::HomePageIndex)->Object());
  Game.Run(1);
  EXPECT_THAT(Told(), ElementsAre("SoftUpdate locked"));
}

TEST_F(MainSceneFlowTest, WhatComesTooLateIsLeftOut) {
  State.OnPrelevelDialogOpened();
  Add(SupportGiftClaim, true, {.CanRunAfterPrelevelDialog = false});
  Add(BoosterUnlocked, true);
  Game.Run(2);
  EXPECT_THAT(Told(), ElementsAre("SupportGiftClaim killed", "BoosterUnlocked locked"));
}

TEST_F(MainSceneFlowTest, APopupStaysAwayWhenThePlayerWasFaster) {
  static bool isDue;
  isDue = true;
  Game.PressBack();  // opens the question whether to leave
  DialogFlowTask::Register(RiriDudaJoin, [] { Say("open"); }, {.IsAvailable = [] { return isDue; }});
  Game.Run(1);
  isDue = false;
  Game.PressBack();
  Game.Run(1);
  EXPECT_THAT(Told(), ElementsAre());
}

// The barrier has a delay of a second, which is over by then.
TEST_F(MainSceneFlowTest, ClaimsWaitForAllProgressAnimations) {
  auto& flow = MainSceneFlowService::Instance();
  for (const float duration : {1.f, 2.5f, 0.5f}) flow.InformProgressAnimationWillEndIn(duration);
  Add(MilestoneClaim, false);
  Game.Run(2.4);
  EXPECT_THAT(Told(), ElementsAre());
  Game.Run(0.2);
  EXPECT_THAT(Told(), ElementsAre("MilestoneClaim free"));
}

TEST_F(MainSceneFlowTest, ATapOnTheLockedPlayButtonHurriesWhatPlays) {
  Add(LevelWonAnimation, true, {}, 3);
  Add(BoosterUnlocked, false);
  Game.Run(0.1);
  Game.Sounds();
  Game.Tap(MainSceneUI::Instance().HomePage().PlayButton().Object());
  EXPECT_THAT(Game.Sounds(), testing::Not(testing::Contains("ui_click"))) << "it led nowhere";
  Game.Run(1.7);
  EXPECT_THAT(Told(), ElementsAre("LevelWonAnimation locked", "BoosterUnlocked free"));
}
}  // namespace
}  // namespace game
