#include "events/treasurecave/TreasureCaveDialogs.h"

#include <TreasureCave/joinTreasureCaveChallengeResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveInfoDialog.h"
#include "events/treasurecave/TreasureCaveJoinDialog.h"
#include "events/treasurecave/TreasureCaveOpponentSearchDialog.h"
#include "events/treasurecave/TreasureCaveRewardClaimDialog.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/GameplayCacheService.h"
#include "player/UserService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/LiveServer.h"

namespace game {
namespace {
constexpr const char* SevenSteps = R"({"step_count": 7, "level_difficulty_multipliers": [1,2,3,4,5,6],
    "step_elimination_multipliers": [1,1,1,1,1,1,1], "reward_data": {"reward_type": 2, "amount": 10000}})";

TreasureCaveEventService& Cave() {
  return TreasureCaveEventService::Instance();
}

TEST(TreasureCaveDialogs, FromTheFirstLookToTheTreasure) {
  LiveServer server;
  HeadlessGame game({.Level = 45, .Files = server.Settings()});
  UserPropertiesDao::Instance().Nickname.Set("Anna");
  LiveEvent{.Type = EventType::TreasureCave, .Data = SevenSteps, .IsShown = false}.Arrive();
  game.RunUntil([] { return Cave().CanJoinChallenge(); }, 10);
  game.Run(3);
  DialogService::Instance().CloseAllDialogsSilent();
  const auto* tile = MenuDisplayService::Instance().FindDisplay(DisplayType::TreasureCave);
  ASSERT_TRUE(tile && tile->Active());
  game.Tap(tile->Object());
  ASSERT_TRUE(game.TopDialog<TreasureCaveJoinDialog>());
  game.TapInDialog("Content/Join");
  game.RunUntil([&] { return game.TopDialog<TreasureCaveOpponentSearchDialog>(); }, 5);
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<TreasureCaveOpponentSearchDialog>());
  game.Pulses();
  game.Run(3);
  EXPECT_EQ(game.Pulses().size(), 9u) << "eight while the counter runs, and one at its end";
  game.Tap(Vec3(0));
  game.Run(4);
  for (int explained = 0; explained < 3; ++explained) {
    EXPECT_TRUE(game.TopDialog<TreasureCaveOpponentSearchDialog>());
    game.Tap(Vec3(0));
    game.Run(0.5);
  }
  game.Tap(Vec3(0));
  game.Run(0.5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_TRUE(Cave().IsPlaying());

  const int coins = InventoryService::Instance().Coins(), winners = Cave().GetPlayerCount(7);
  // The player comes home from the last of seven levels.
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] {
    while (Cave().IsPlaying()) {
      UserService::Instance().OnLevelStart();
      UserService::Instance().OnLevelWon(3, 0);
    }
  }});
  game.RunUntilSceneIsOpen();
  game.RunUntil([&] { return game.TopDialog<TreasureCaveRewardClaimDialog>(); }, 60);
  const int rich = InventoryService::Instance().Coins();
  EXPECT_GE(rich, coins + Cave().GetWinnerPrizeAmount(winners)) << "levels pay as well";
  game.Run(7);
  for (int tap = 0; tap < 2; ++tap) game.Tap(Vec3(0));
  game.RunUntil([&] { return !game.TopDialog<TreasureCaveRewardClaimDialog>(); }, 10);
  EXPECT_EQ(InventoryService::Instance().Coins(), rich);
  EXPECT_EQ(Cave().GetState(), TreasureCaveEventState::Finished);
  std::vector<std::string> told;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name.starts_with("TreasureCave")) told.push_back(event.Name);
  EXPECT_THAT(told, testing::ElementsAre("TreasureCaveDialogOpen", "TreasureCaveEnter", "TreasureCaveDialogOpen",
                                         "TreasureCaveResult"));
}

TEST(TreasureCaveDialogs, WithoutAServerNobodyEnters) {
  HeadlessGame game({.Level = 45});
  UserPropertiesDao::Instance().Nickname.Set("Anna");
  LiveEvent{.Type = EventType::TreasureCave, .Data = SevenSteps}.Arrive();
  pb::TreasureCaveInfoMeta info;
  info.set_eventid(41);
  Cave().OnJoinSuccessReceived(info, 1);
  TreasureCaveDialogs::OnEventDisplayClick();
  game.TapInDialog("Content/Join");
  game.Run(0.2);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_TRUE(Cave().CanJoinChallenge());
}

// The player has entered before, but the answer got lost.
TEST(TreasureCaveDialogs, WhoIsInsideAlreadySeesThePath) {
  LiveServer server;
  HeadlessGame game({.Level = 45, .Files = server.Settings()});
  UserPropertiesDao::Instance().Nickname.Set("Anna");
  LiveEvent{.Type = EventType::TreasureCave, .Data = SevenSteps}.Arrive();
  pb::JoinTreasureCaveChallengeResponseMessage answer;
  auto& info = *answer.mutable_infometa();
  info.set_eventid(41);
  Cave().OnJoinSuccessReceived(info, 1);
  constexpr int needSync = 3;
  answer.set_status(needSync);
  info.set_isonchallenge(true);
  info.set_challengeendtime(TimeService::Instance().CurrentTimeInSeconds() + 3600);
  server.Reply(pb::JOIN_TREASURE_CAVE_CHALLENGE_MSG, answer);
  TreasureCaveDialogs::OnEventDisplayClick();
  game.TapInDialog("Content/Join");
  game.Run(0.5);
  EXPECT_TRUE(game.TopDialog<TreasureCaveInfoDialog>());
}

// The player enters a short level on his way through the cave.
void PlayLevelInTheCave(HeadlessGame& game) {
  LiveEvent{.Type = EventType::TreasureCave, .Data = SevenSteps}.Arrive();
  pb::TreasureCaveInfoMeta info;
  info.set_eventid(41);
  Cave().OnJoinSuccessReceived(info, 1);
  info.set_isonchallenge(true);
  info.set_challengeendtime(TimeService::Instance().CurrentTimeInSeconds() + 3600);
  Cave().OnJoinChallengeSuccessReceived(info, 2);
  EXPECT_TRUE(LevelDataService::Instance().TryReloadCurrentLevelIfRequired());  // what the event has asked for
  LevelGame::Load({.Goals = {{'a', 3}}, .Others = {}});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
}
class LevelInTheCave : public testing::Test {
 protected:
  LevelInTheCave() : game({.Level = 45}) { PlayLevelInTheCave(game); }
  void Win() {
    for (int i = 0; i < 3; ++i) {
      game.Tap(LevelGame::FindInSight('a')->Object().Position());
      game.Run(0.3);
    }
    game.RunUntil([&] { return game.TopDialog<LevelWonDialog>(); }, 15);
    game.Run(1);
    game.PressBack();
    game.Run(0.1);
  }
  HeadlessGame game;
};

TEST_F(LevelInTheCave, ShowsTheWayAfterItIsWon) {
  Win();
  ASSERT_TRUE(game.TopDialog<TreasureCaveInfoDialog>());
  EXPECT_EQ(game.TextInDialog("View/Counters/Steps/Text"), "0/7");
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<TreasureCaveInfoDialog>()) << "until the player has moved";
  game.Run(4);
  EXPECT_EQ(game.TextInDialog("View/Counters/Steps/Text"), "1/7");
  EXPECT_EQ(game.TextInDialog("View/Counters/Players/Text"), fmt::format("{}/100", Cave().GetPlayerCount(1)));
  game.Tap(Vec3(0));
  game.RunUntilSceneIsOpen();
  EXPECT_TRUE(MainSceneUI::Find());
}

TEST_F(LevelInTheCave, PaysTheTreasureAtOnceWhenItWasTheLastOne) {
  GameplayCacheService::Instance().TreasureCaveWinStreak = 6;
  const int winners = Cave().GetPlayerCount(7);
  Win();
  ASSERT_TRUE(game.TopDialog<TreasureCaveRewardClaimDialog>());
  const int coins = InventoryService::Instance().Coins();
  EXPECT_GE(coins, Cave().GetWinnerPrizeAmount(winners));
  game.RunUntil([&] { return DialogService::Instance().CurrentDialog()->Object().Find("Touch")->IsActive(); }, 15);
  game.Tap(Vec3(0));
  game.RunUntil([] { return MainSceneUI::Find(); }, 20);
  game.RunUntilSceneIsOpen();
  game.Run(5);
  EXPECT_FALSE(game.TopDialog<TreasureCaveRewardClaimDialog>()) << "once is enough";
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}

TEST_F(LevelInTheCave, ThrowsHimOutWhenItIsLost) {
  GameManager::Instance().Quit();
  game.Run(0.1);
  ASSERT_TRUE(game.TopDialog<TreasureCaveInfoDialog>());
  EXPECT_EQ(Cave().GetState(), TreasureCaveEventState::WaitingForStart) << "he may try again";
  game.Run(5);
  game.PressBack();
  game.Run(0.1);
  EXPECT_TRUE(game.TopDialog<LevelLostDialog>());
}

// A phone ends the game in the middle of a level.
TEST(TreasureCaveDialogs, AKilledLevelIsLostOnlyWithoutItsSave) {
  const World place;
  const auto first = place.Folder() / "first";
  for (const bool isSaved : {true, false}) {
    const auto killed = place.Folder() / (isSaved ? "saved" : "unsaved");
    {
      HeadlessGame game({.Level = 45, .Data = first});
      PlayLevelInTheCave(game);
      if (isSaved) Engine::Instance().Paused(true);
      CopyData(first, killed);
    }
    std::filesystem::remove_all(first);
    HeadlessGame game({.Data = killed});
    EXPECT_EQ(bool(GameManager::Find()), isSaved);
    EXPECT_EQ(Cave().GetState(), isSaved ? TreasureCaveEventState::Playing : TreasureCaveEventState::WaitingForStart);
  }
}
}  // namespace
}  // namespace game
