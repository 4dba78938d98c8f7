#include <Merge/mergeInfoMeta.pb.h>
#include <gtest/gtest.h>

#include "engine/desk/DeskAnalyticsLibrary.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "modes/merge/MergeContent.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/dialogs/MergeBookendDialog.h"
#include "modes/merge/dialogs/MergeDialogs.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "startup/scenes/SceneManager.h"
#include "tests/assets/content/Downloads.h"
#include "tests/modes/merge/MergeWorld.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
// An event whose board begins with an open gift.
const std::string EventWithGift = R"({"variant_data": {"unlock_level": 25, "initial_energy": 5,
  "main_tree": {"tree_id": 1, "items": [{"item_id": 101}, {"item_id": 102}]},
  "rewarded_item_trees": [
    {"tree_id": 4, "tree_type": 4, "items": [{"item_id": 401, "rewards": [{"reward_type": 2, "amount": 1000}]}]}],
  "marathon_rewards": [[], []], "grand_prize_rewards": [{"reward_type": 2, "amount": 500}],
  "initial_board_data": ["401;0;0;0;"],
  "generators": [{"generator_id": 1, "thresholds": [{"threshold": 2, "items": [{"item_id": 1010, "weight": 1}]}]}]},
 "energy_conversions": []})";

MergeEventService& Merge() {
  return MergeEventService::Instance();
}
struct MergeHome : HeadlessGame {
  explicit MergeHome(int level = 30, int secondsLeft = 600) : MergeHome({.Level = level}, secondsLeft) {}
  MergeHome(GameStart start, int secondsLeft) : HeadlessGame(std::move(start)) {
    LiveEvent{.Type = EventType::Merge,
              .Data = MergeEventOfTheDesk().at("data").get<std::string>(),
              .SecondsLeft = secondsLeft,
              .DlcKey = "MergeToyshop"}
        .Arrive();
    pb::MergeInfoMeta info;
    info.set_eventid(41);
    Merge().OnAnswer(MergeResponseStatus::Joined, &info, 1);
    Run(1);
  }
  static DisplayBase* Tile() { return MenuDisplayService::Instance().FindDisplay<DisplayBase>(DisplayType::Merge); }
  template <class Dialog>
  void WaitFor() {
    RunUntil([] { return TopDialog<Dialog>(); }, 5);
    ASSERT_TRUE(TopDialog<Dialog>());
  }
};

TEST(MergeHome, AFirstPlayerIsLedFromTheTileOntoTheBoard) {
  MergeHome game;
  ASSERT_TRUE(MergeHome::Tile());
  EXPECT_TRUE(Merge().ShouldShowTutorial());
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeBookendDialog>();
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Down/Face"), "Toyshop");
  game.TapInDialog("Content/Action");
  game.WaitFor<GenericStepTutorialDialog>();
  game.Run(4);
  game.Tap({});
  game.WaitFor<MergeInfoDialog>();
  EXPECT_EQ(Merge().EnergyCount(), 30);
  EXPECT_FALSE(Merge().ShouldShowTutorial());
}

TEST(MergeHome, NobodyIsLedOntoTheBoardOfAnEventThatAnotherPhoneHasEnded) {
  MergeHome game;
  Merge().CurrentMeta()->IsWaitingForTutorial = false;
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeBookendDialog>();
  pb::MergeInfoMeta info;
  info.set_eventid(41);
  info.set_hasseenjoindialog(true);
  info.set_iscompleted(true);
  Merge().OnAnswer(MergeResponseStatus::NeedSync, &info, 2);
  game.TapInDialog("Content/Action");
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// The gift holds a thousand coins, and the other phone has opened it. The parameter says whether this phone has changed
// the board, too, without telling the server.
class MergeOnTwoPhones : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(, MergeOnTwoPhones, testing::Bool());
TEST_P(MergeOnTwoPhones, WhatWasOpenedOnAnotherOneIsNotThereAgain) {
  constexpr glm::ivec2 gift{0, 6};
  const FreshFolder folder;
  GameServer server;
  std::optional<HeadlessGame> game;
  const auto goOnWith = [&](const char* phone, int level = 0) {
    game.reset();
    // The server gives a new phone the first player from whom it has heard nothing. That shall be the same one again.
    server.Visit([](LiveWorld& world) { world.Players[GameServer::FirstPlayer].Said.clear(); });
    game.emplace(GameStart{.Level = level, .Data = folder / phone, .Files = server.Settings()});
    game->Run(2);
    LiveEvent{.Type = EventType::Merge, .Data = EventWithGift}.Arrive();
    game->Run(1);
    Merge().OnJoinDialogShown();
  };
  goOnWith("one", 30);
  game->Run(1);
  const int coins = InventoryService::Instance().Coins();
  if (GetParam()) {
    DeskDevice::Instance().SetNetwork(Reachability::None);
    Merge().Generate({}, true);
  }
  goOnWith("two");
  EXPECT_FALSE(Merge().Claim(gift).Story.empty());
  game->Run(1);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 1000);
  goOnWith("one");
  EXPECT_TRUE(Merge().Claim(gift).Story.empty());
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 1000);
}

// The player has set his clock ahead to get lives. The event seems to be over, and he leaves the board, which has
// opened for a last chance.
TEST(MergeHome, NobodyGivesUpBecauseHisClockIsAhead) {
  GameServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  game.Run(2);
  LiveEvent{.Type = EventType::Merge, .Data = EventWithGift, .DlcKey = "MergeToyshop"}.Arrive();
  game.Run(1);
  Merge().OnJoinDialogShown();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  game.Engine().NotifyPause(true);
  game.Frame();
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(24));
  game.Engine().NotifyPause(false);
  game.Run(1);
  Merge().CurrentMeta()->EnergyCount = 5;
  ASSERT_TRUE(Merge().IsLastChance());
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
  game.Run(3);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog()) << "it would open after each level";
  Merge().FinishEvent();
  EXPECT_FALSE(Merge().CurrentMeta()->IsCompleted);
}

TEST(MergeHome, NobodySeesItBelowItsLevel) {
  MergeHome game(24);
  EXPECT_FALSE(MergeHome::Tile());
}

TEST(MergeHome, ItsPicturesStayUntilItsEndIsShown) {
  const ContentServer server;
  MergeHome game({.Level = 30, .Files = server.Files(), .HasDownloads = true}, 20);
  const auto arePicturesThereAtHome = [&] {
    SceneManager::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    return AssetManagementService::Instance().IsAssetDownloaded("MergeToyshop");
  };
  game.RunUntil([] { return MergeContent::Instance().IsReady(); });
  Merge().OnJoinDialogShown();
  game.Run(20);
  EXPECT_TRUE(arePicturesThereAtHome());
  Merge().FinishEvent();
  EXPECT_FALSE(arePicturesThereAtHome());
  EXPECT_TRUE(AssetManagementService::Instance().IsAssetDownloaded("MergeCommon"));
}

// Whoever comes home after the end is shown the board once more, and what has become of his energy.
TEST(MergeHome, TheLastChanceOpensTheBoardAndGivingUpEndsTheEvent) {
  MergeHome game(30, 20);
  Merge().SetMainTutorialAsShown();
  Merge().OnJoinDialogShown();
  game.Run(20);
  EXPECT_TRUE(Merge().IsLastChance());
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
  game.WaitFor<MergeInfoDialog>();
  game.Run(1);
  game.PressBack();
  game.WaitFor<MergeQuitWarningDialog>();
  game.TapInDialog("Content/Quit");
  game.WaitFor<MergeConversionDialog>();
  EXPECT_EQ(int(Merge().GetState()), int(MergeState::Finished));
  game.Run(4);
  game.Tap({});
  game.WaitFor<MergeBookendDialog>();
  game.TapInDialog("Content/Action");
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  const auto isFrameRateOfBoard = [](const auto& event) { return event.Name == "FPS" && event.Text2 == "Merge"; };
  EXPECT_TRUE(std::ranges::any_of(DeskAnalyticsLibrary::Instance().Events(), isFrameRateOfBoard));
  LiveEvent{.Type = EventType::Merge, .Data = EventWithGift, .Id = 42}.Arrive();
  EXPECT_FALSE(MergeLookService::Instance().Loaded()) << "the next event has other pictures";
}

TEST(MergeHome, WhoGivesUpWhileANewThingIsCelebratedSeesWhatHisEnergyBecomes) {
  MergeHome game(30, 20);
  Merge().SetMainTutorialAsShown();
  Merge().OnJoinDialogShown();
  Merge().CurrentMeta()->BoardData = R"(["301;0;0;;","101;0;0;;"])";
  game.Run(20);
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeInfoDialog>();
  game.Run(1);
  game.Tap(HeadlessGame::TopDialog<MergeInfoDialog>()->GeneratorButton());
  EXPECT_FALSE(HeadlessGame::TopDialog<MergeInfoDialog>()->IsNewItemFoundFlowFinished());
  game.PressBack();
  game.TapInDialog("Content/Quit");
  game.Run(2);
  game.WaitFor<MergeConversionDialog>();
}
}  // namespace
}  // namespace game
