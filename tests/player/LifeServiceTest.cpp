/*
 * Moves the clock of a test world and checks how lives are used, refilled, given back and
 * displayed. Lives come back one per 1800 seconds up to five, calculated from stored times, so it
 * makes no difference whether the game was running. Level notices decide whether a used life is
 * lost, the inbox fills up free places, and InventorySync tells which changes are news for the
 * server.
 */
#include "player/LifeService.h"

#include <gtest/gtest.h>

#include "player/DelayedRewardService.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/InventorySync.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
struct LifeServiceTest : testing::Test {
  LifeServiceTest() { Lives.Initialize(); }
  void Use(int count) {
    for (int i = 0; i < count; ++i) EXPECT_TRUE(Lives.TryUseLife());
    World.Frame();
  }

  // The world must stay the first member: members are built in this order, and the two services
  // below are fetched from it. It is also destroyed last.
  ServiceWorld World;
  InventoryService& Inventory = InventoryService::Instance();
  LifeService& Lives = LifeService::Instance();
};

TEST_F(LifeServiceTest, LivesComeBackEachHalfHourAlsoWhileTheGameIsAway) {
  Use(3);
  EXPECT_EQ(Lives.CurrentLifeAmount(), 2);
  World.Pass(4000);
  // 4000 seconds are two lives and 400 seconds towards the third, so 1800 - 400 = 1400 remain,
  // which is 23:20.
  EXPECT_EQ(Lives.CurrentLifeAmount(), 4);
  EXPECT_EQ(Lives.RemainingTimeToNextLifeInSeconds(), 1400);
  EXPECT_EQ(Lives.RemainingTimeText(), "23:20");
  World.Pass(5000);
  EXPECT_EQ(Lives.State(), LifeState::Full);
  Use(1);
  World.Pass(1);
  EXPECT_EQ(Lives.RemainingTimeToNextLifeInSeconds(), 1799);
  World.Pass(400);
  // Using another life must not restart the running count: 1799 - 400 - 1 = 1398.
  Use(1);
  World.Pass(1);
  EXPECT_EQ(Lives.RemainingTimeToNextLifeInSeconds(), 1398) << "counts from the first one that was used";
}

TEST_F(LifeServiceTest, WithoutLivesThereIsNoLevelUnlessTheyAreFree) {
  Use(5);
  EXPECT_FALSE(Lives.TryUseLife());
  Inventory.AddItemAmount(InventoryType::UnlimitedLife, 60);
  World.Pass(1);
  EXPECT_TRUE(Lives.TryUseLife());
  EXPECT_EQ(Lives.UnlimitedTimeText(), "00:59");
  // Together with the second above, 61 seconds have passed, so the free minute is over and the
  // five used lives count again.
  World.Pass(60);
  EXPECT_FALSE(Lives.TryUseLife());
}

TEST_F(LifeServiceTest, DisplaysWaitForRewardsThatAreStillFlying) {
  Use(2);
  Inventory.AddItemAmount(InventoryType::UnlimitedLife, 600);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::UnlimitedLife, 600);
  EXPECT_EQ(Lives.State(), LifeState::Unlimited);
  // The real state already has the free time; the visual one leaves out the 600 seconds held back
  // and therefore still shows three lives filling up.
  EXPECT_EQ(Lives.VisualState(), LifeState::Filling);
  DelayedRewardService::Instance().ClearDelayedReward(InventoryType::UnlimitedLife);
  EXPECT_EQ(Lives.VisualState(), LifeState::Unlimited);
}

TEST_F(LifeServiceTest, AClockThatWasAheadDoesNotHoldLivesBack) {
  World.Pass(30 * 86400);
  Use(2);
  // The lives were used thirty days ahead, so their stored time now lies in the future. Waiting
  // for it would take a month; instead half an hour brings the fourth life.
  World.Pass(-30 * 86400);
  World.Pass(1800);
  EXPECT_EQ(Lives.CurrentLifeAmount(), 4);
}

// The server would take a phone that only tells this for the one that was played last.
TEST_F(LifeServiceTest, WhatComesByItselfIsNotTold) {
  Use(4);
  const auto hasNews = [](const auto& after) {
    // Marks the present state as told, so that only what the given action changes can count as
    // news.
    InventorySync::OnTold(InventorySync::Snapshot());
    after();
    return InventorySync::IsAnythingUntold();
  };
  EXPECT_FALSE(hasNews([&] { World.Pass(1900); }));
  EXPECT_EQ(Lives.CurrentLifeAmount(), 2);
  EXPECT_FALSE(hasNews([&] { World.Pass(-5000); })) << "a clock that was ahead";
  EXPECT_TRUE(hasNews([&] { Use(1); }));
  // No OnLevelStart came after the last use, so the life is given back, from one to two. That too
  // happens by itself and is no news.
  EXPECT_FALSE(hasNews([] { GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize); }))
      << "the level has not begun";
  EXPECT_EQ(Lives.CurrentLifeAmount(), 2);
}

TEST_F(LifeServiceTest, AMovedClockTakesLivesUntilTheServerGivesThemBack) {
  Inventory.AddItemAmount(InventoryType::UnlimitedLife, 600);
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnTimeHack);
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnMainSceneInitialize);
  // After the notice of a moved clock even the unlimited time no longer helps, until the full sync
  // restores five lives.
  EXPECT_FALSE(Lives.TryUseLife());
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnFullSync);
  EXPECT_EQ(Lives.CurrentLifeAmount(), 5);
}

TEST_F(LifeServiceTest, ALevelFromWhichTheServerCallsThePlayerHomeCostsNone) {
  auto& levels = GameLogicCallbackService::Instance();
  // Plays one level with the given notices between its start and the return home. Without
  // OnLevelEnd the used life is given back; with it the life stays spent.
  const auto play = [&](auto... notices) {
    Use(1);
    levels.Tell(&IGameLogicListener::OnLevelStart);
    (levels.Tell(notices), ...);
    levels.Tell(&IGameLogicListener::OnMainSceneInitialize);
    return Lives.CurrentLifeAmount();
  };
  EXPECT_EQ(play(), 5);
  EXPECT_EQ(play(&IGameLogicListener::OnLevelEnd), 4) << "but one that he has lost does";
  EXPECT_EQ(play(), 4);
}

TEST_F(LifeServiceTest, TheInboxKeepsLivesForWhichThereIsNoRoom) {
  auto& inbox = InboxService::Instance();
  inbox.AddInboxLife(14, InboxSourceType::TeamHelp, "", 7);
  inbox.AddInboxLife(3, InboxSourceType::Chest, "Ada", 0);
  // The inbox holds fifteen: of the three lives from the chest one found room beside the fourteen,
  // and the others were dropped.
  ASSERT_EQ(inbox.GetCount(), 15);
  EXPECT_EQ(inbox.GetAllInboxEntities()[0]->From, "TeamHelp");
  EXPECT_EQ(inbox.GetAllInboxEntities()[14]->From, "Ada");
  const int id = *inbox.GetAllInboxEntities()[14]->Id;
  EXPECT_EQ(inbox.RemoveById(id)->From, "Ada");
  EXPECT_FALSE(inbox.RemoveById(id));
  inbox.AddInboxLife(1, InboxSourceType::Chest, "Ada", 0);
  Use(2);
  // Two lives are missing, so two of the four are taken and 15 - 2 = 13 stay.
  inbox.UseInboxLives(4);
  EXPECT_EQ(Lives.CurrentLifeAmount(), 5);
  EXPECT_EQ(inbox.GetCount(), 13);
  World.ExpectError("tried to consume 20 lives but only 13");
  // Asking for more than the inbox has is an error and takes nothing, not even the thirteen that
  // are there.
  inbox.UseInboxLives(20);
  EXPECT_EQ(inbox.GetCount(), 13);
}
}  // namespace
}  // namespace game
