#include "events/jetpackride/JetpackRideEventService.h"

#include <getJetpackRideInfoResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <setJetpackRideStateMessage.pb.h>
#include <setJetpackRideStateResponseMessage.pb.h>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/desk/DeskNotifications.h"
#include "events/dailybonus/DailyBonusService.h"
#include "events/jetpackride/JetpackRideInfoDialog.h"
#include "foundation/data/NotificationTemplates.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
using enum JetpackRideEventState;

// Ten checkpoints, three levels apart. The first one pays 10 coins, the second one 20.
std::string RideData() {
  std::string checkpoints;
  for (int i = 1; i <= 10; ++i)
    checkpoints +=
        fmt::format(R"({}{{"target": 3, "rewards": [{{"reward_type": 2, "amount": {}}}]}})", i > 1 ? ", " : "", 10 * i);
  return fmt::format(R"({{"segments": [[{}]]}})", checkpoints);
}
LiveEvent RideEvent() {
  return {.Type = EventType::JetpackRide, .Data = RideData(), .SecondsLeft = 100};
}
JetpackRideEventService& Ride() {
  return JetpackRideEventService::Instance();
}
JetpackRideMetaDao::Row Join(int progress, int claimed = 0) {
  const auto meta = std::make_shared<JetpackRideMetaEntity>(
      JetpackRideMetaEntity{.Id = 41, .Progress = progress, .LastSeenProgress = progress, .ClaimStates = claimed});
  JetpackRideMetaDao::Instance().InsertOrUpdateEntity(meta);
  return meta;
}
void Play(std::string_view levels) {
  for (const char level : levels) {
    UserService::Instance().OnLevelStart();
    level == 'W' ? UserService::Instance().OnLevelWon(3, 0) : UserService::Instance().OnLevelLost();
  }
}
int Coins() {
  return InventoryService::Instance().Coins();
}

struct RideWorld : ServiceWorld {
  explicit RideWorld(int level = 30) {
    Ride().Initialize();
    InventoryService::Instance().SetCurrentLevel(level);
  }
};

TEST(JetpackRide, WonLevelsLeadUpAndLostOnesBackToTheLastCheckpoint) {
  const struct {
    int Before;
    const char* Levels;
    int After, Checkpoint;
  } cases[] = {{0, "L", 0, -1}, {0, "WW", 2, -1}, {2, "L", 0, -1},  {2, "W", 3, 0},   {3, "L", 3, 0},
               {5, "L", 3, 0},  {5, "WWL", 6, 1}, {29, "W", 30, 9}, {30, "WL", 30, 9}};
  for (const auto& [before, levels, after, checkpoint] : cases) {
    RideWorld world;
    Join(before);
    RideEvent().Arrive();
    Play(levels);
    EXPECT_EQ(Ride().CurrentProgress(), after) << before << levels;
    EXPECT_EQ(Ride().GetClosestPassedCheckpoint(), checkpoint) << before << levels;
  }
}

TEST(JetpackRide, NobodyEscapesAFallByEndingTheGame) {
  RideWorld world;
  const auto meta = Join(5);
  RideEvent().Arrive();
  UserService::Instance().OnLevelStart();
  EXPECT_EQ(meta->Progress, 3) << "is stored already";
  Ride().TakeLastLevel();  // the game was ended
  UserService::Instance().OnLevelResume();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Ride().CurrentProgress(), 6) << "as if it had gone on";
  Play("W");
  UserService::Instance().OnLevelStart();
  Ride().OnMainSceneInitialize();
  EXPECT_EQ(Ride().CurrentProgress(), 7) << "the server has called him home: that is no fall";
}

TEST(JetpackRide, ALevelThatBeganBeforeThePlayerJoinedDoesNotCount) {
  RideWorld world;
  RideEvent().Arrive();
  UserService::Instance().OnLevelStart();
  Join(14);
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Ride().CurrentProgress(), 14);
}

// The player has flown on with another phone.
TEST(JetpackRide, WhatTheServerSaysDuringALevelIsAtRiskAsWell) {
  for (const auto& [level, progress] : {std::pair{'W', 9}, {'L', 6}}) {
    RideWorld world;
    const auto meta = Join(3);
    RideEvent().Arrive();
    UserService::Instance().OnLevelStart();
    meta->SyncState = SyncState::Synced;
    pb::GetJetpackRideInfoResponseMessage info;
    info.set_status(1);
    info.set_eventid(41);
    info.set_progress(8);
    Ride().OnInfoReceived(info);
    EXPECT_EQ(meta->Progress, 6);
    level == 'W' ? UserService::Instance().OnLevelWon(3, 0) : UserService::Instance().OnLevelLost();
    EXPECT_EQ(Ride().CurrentProgress(), progress);
  }
}

TEST(JetpackRide, ItsStateFollowsFromWhatIsStored) {
  constexpr int notJoined = -1;
  const struct {
    int Level;
    bool IsShown;
    int Progress, Claimed;
    int Passed;  // seconds
    JetpackRideEventState State;
  } cases[] = {{27, false, notJoined, 0, 0, NotShown},
               {27, true, notJoined, 0, 0, WaitingForLevelRequirement},
               {28, false, notJoined, 0, 0, NotShown},
               {28, true, notJoined, 0, 0, WaitingForMeta},
               {28, true, notJoined, 0, 101, NotAvailable},
               {28, true, 4, 0, 0, Playing},
               {28, true, 4, 0, 100, Playing},
               {28, true, 4, 0, 101, WaitingForClaim},
               {28, true, 4, 1, 101, Finished},
               {28, true, 30, 1, 0, WaitingForClaim},
               {28, true, 30, 1023, 0, NotAvailable}};
  for (const auto& [level, isShown, progress, claimed, passed, state] : cases) {
    RideWorld world(level);
    if (progress != notJoined) Join(progress, claimed);
    LiveEvent event = RideEvent();
    event.IsShown = isShown;
    event.Arrive();
    world.Pass(passed);
    EXPECT_EQ(int(Ride().GetState()), int(state)) << level << isShown << progress << ' ' << claimed << ' ' << passed;
  }
}

TEST(JetpackRide, ACheckpointPaysOnce) {
  RideWorld world;
  Join(7);
  RideEvent().Arrive();
  const int before = Coins();
  EXPECT_TRUE(Ride().ClaimCheckpoint(2).empty()) << "not reached";
  EXPECT_EQ(Ride().ClaimCheckpoint(0).size(), 1u);
  EXPECT_TRUE(Ride().ClaimCheckpoint(0).empty());
  EXPECT_EQ(Coins(), before + 10);

  Play("WW");
  pb::GetJetpackRideInfoResponseMessage old;  // the server had not heard of all this
  old.set_eventid(41);
  old.set_progress(4);
  for (const int status : {0, 1, 4}) {
    old.set_status(status);
    Ride().OnInfoReceived(old);
    EXPECT_TRUE(Ride().ClaimCheckpoint(0).empty()) << status;
    EXPECT_EQ(Ride().CurrentProgress(), status == 4 ? 4 : 9);
  }
}

TEST(JetpackRide, RewardsOfAnEventThatIsOverCanStillBeClaimed) {
  RideWorld world;
  Join(10, 2);
  RideEvent().Arrive();
  world.Pass(1000);
  LiveEvent next = RideEvent();
  next.Id = 42;
  next.Arrive();
  EXPECT_EQ(Ride().CurrentEventId(), 41);
  const int before = Coins();
  EXPECT_EQ(Ride().ClaimAllRewards(), (std::vector<RewardData>{{InventoryType::Coin, 40}})) << "10 and 30";
  EXPECT_EQ(Coins(), before + 40);
  Ride().OnResultShown();
  Ride().OnMainSceneInitialize();
  EXPECT_EQ(Ride().CurrentEventId(), 42);
}

TEST(JetpackRide, AnEventThatCannotBePlayedNeverComes) {
  const std::string whole = RideData();
  const auto with = [&](const char* from, const char* to) {
    std::string changed = whole;
    return changed.replace(changed.find(from), std::string_view(from).size(), to);
  };
  for (const std::string& data :
       {std::string(), std::string("null"), std::string(R"({"segments": [[]]})"),
        with(R"("target": 3)", R"("target": 0)"), with(R"("target": 3)", R"("target": 2000000000)"),
        with(R"({"target": 3, )", R"(7, {)")}) {
    RideWorld world;
    Join(5);
    world.ExpectError("Could not parse");
    LiveEvent event = RideEvent();
    event.Data = data;
    event.Arrive();
    EXPECT_EQ(int(Ride().GetState()), int(NotAvailable)) << data;
  }
}

TEST(JetpackRide, NoAnswerOfTheServerPaysTwice) {
  RideWorld world;
  Random& dice = Random::Instance();
  RideEvent().Arrive();
  const int before = Coins();
  const int values[] = {0, 1, 3, 4, 30, -1, 1023, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()};
  const auto any = [&] { return values[dice.Int(0, int(std::size(values)))]; };
  for (int i = 0; i < 3000; ++i) {
    pb::GetJetpackRideInfoResponseMessage info;
    info.set_status(dice.Int(0, 6));
    info.set_eventid(dice.Int(0, 4) ? 41 : any());
    info.set_segment(any());
    info.set_progress(any());
    info.set_claimstate(dice.Int(0, 10) ? 0 : any());
    pb::SetJetpackRideStateMessage state;
    state.set_eventid(41);
    state.set_progress(any());
    switch (dice.Int(0, 6)) {
      case 0:
        Ride().OnInfoReceived(info);
        break;
      case 1:
        Ride().OnStateAnswered(state, any());
        break;
      case 2:
        Ride().ClaimCheckpoint(dice.Int(0, 10));
        break;
      case 3:
        Ride().ClaimAllRewards();
        break;
      default:
        Play(dice.Int(0, 3) ? "W" : "L");
    }
    ASSERT_LE(Coins(), before + 550) << "all that there is, after " << i;
  }
}

// The whole game, with a server that tells how far the player is.
struct RideGame {
  GameServer Server;
  HeadlessGame Game;
  explicit RideGame(int level) : Game({.Level = level, .Files = Server.Settings()}) {}

  void Answer(int status, int progress = 0, int64_t eventId = 41) {
    pb::GetJetpackRideInfoResponseMessage info;
    info.set_status(status);
    info.set_progress(progress);
    info.set_eventid(eventId);
    Server.Reply(pb::GET_JETPACK_RIDE_INFO_MSG, info);
  }
  void GoHome(Callback<> before) {
    SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = std::move(before)});
    Game.RunUntilSceneIsOpen();
  }
  static DisplayBase* Tile() { return MenuDisplayService::Instance().FindDisplay(DisplayType::JetpackRide); }
};

// The event's tile is there before the service hears that home has opened.
TEST(JetpackRide, WhomTheServerCallsHomeFromALevelIsAsHighAsBefore) {
  RideGame ride(30);
  Join(5);
  RideEvent().Arrive();
  ride.GoHome([] { UserService::Instance().OnLevelStart(); });
  ASSERT_TRUE(ride.Tile());
  EXPECT_EQ(Ride().CurrentProgress(), 5);
}

TEST(JetpackRide, FingersWinALevelAndTheStepFliesIntoTheTile) {
  HeadlessGame game({.Level = 30});
  Join(4);
  RideEvent().Arrive();
  LevelGame::Load({.Goals = {{'a', 3}}, .Others = {}});
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  EXPECT_EQ(Ride().CurrentProgress(), 3) << "in case that the level is lost";
  for (int i = 0; i < 3; ++i) {
    game.Tap(LevelGame::FindInSight('a')->Object().Position());
    game.Run(0.15);
  }
  game.RunUntil([] { return InventoryService::Instance().CurrentLevel() == 31; });
  EXPECT_EQ(Ride().CurrentProgress(), 5);
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Sounds();
  game.Run(4);
  EXPECT_THAT(game.Sounds(), testing::Contains(testing::HasSubstr("jetpack_ride_collect")));
}

TEST(JetpackRide, RewardsInTheAirGoWhenTheLessonCoversThem) {
  HeadlessGame game({.Level = 30});
  Join(3);
  RideEvent().Arrive();
  Ride().ShowInfoDialog();
  const auto& tower = DialogService::Instance().CurrentDialog()->Object();
  game.Run(1);
  game.TapInDialog("Content/Tower/Rows/Platform0/Claim");
  game.Run(1);
  EXPECT_EQ(tower.GetAllInTree<RewardDisplay>().size(), 1u);
  game.TapInDialog("Content/Info");
  game.Run(1);
  ASSERT_FALSE(HeadlessGame::TopDialog<JetpackRideInfoDialog>());
  EXPECT_EQ(tower.GetAllInTree<RewardDisplay>().size(), 0u);
}

// The game does not know the reward in the first crate, and the second crate is empty.
TEST(JetpackRide, WhatIsLeftWhenItEndsMustBeClaimed) {
  HeadlessGame game({.Level = 30});
  Join(9);
  LiveEvent event = RideEvent();
  event.Data.replace(event.Data.find(R"("reward_type": 2)"), 16, R"("reward_type": 7)");
  const size_t second = event.Data.find(R"({"reward_type": 2, "amount": 20})");
  event.Data.erase(second, event.Data.find(']', second) - second);
  event.SecondsLeft = 4;
  event.Arrive();
  Ride().ShowInfoDialog();
  game.Run(2);
  game.TapInDialog("Content/Tower/Rows/Platform1/Info");
  game.Run(4);
  const int before = Coins();
  game.PressBack();
  ASSERT_TRUE(HeadlessGame::TopDialog<JetpackRideInfoDialog>());
  game.TapInDialog("Content/Main");
  EXPECT_EQ(Coins(), before + 30);
  game.Run(1);
  EXPECT_TRUE(HeadlessGame::TopDialog<RewardDialogBase>());
}

TEST(JetpackRide, ItsEndIsShownOnceAndAButtonLeadsOn) {
  for (const bool isWatched : {false, true}) {
    RideGame ride(30);
    Join(4, 1);
    LiveEvent event = RideEvent();
    event.SecondsLeft = 10;
    event.Arrive();
    Ride().SetTutorialAsShown();
    Ride().ShowInfoDialog();
    ride.Game.Run(isWatched ? 12 : 3);
    ride.Game.TapInDialog(isWatched ? "Content/Main" : "Content/Close");
    ride.Game.Run(12);
    EXPECT_FALSE(HeadlessGame::TopDialog<JetpackRideInfoDialog>());
    ride.GoHome([] { Play("W"); });
    ride.Game.Run(5);
    EXPECT_EQ(bool(HeadlessGame::TopDialog<JetpackRideInfoDialog>()), !isWatched);
    if (!isWatched) ride.Game.TapInDialog("Content/Main");
    ride.Game.Run(1);
    EXPECT_FALSE(HeadlessGame::TopDialog<JetpackRideInfoDialog>());
  }
}

TEST(JetpackRide, IsRememberedADayBeforeItsEnd) {
  HeadlessGame game({.Level = 30});
  Clock::Instance().SetLocalOffset(std::chrono::hours(0));
  Clock::Instance().SetUtc(std::chrono::sys_days(std::chrono::year(2027) / 3 / 1) + std::chrono::hours(12));
  Join(2);
  LiveEvent event = RideEvent();
  event.SecondsLeft = 26 * 3600;
  event.Arrive();
  Engine::Instance().Paused(true);
  const auto all = DeskNotifications::Instance().All();
  const auto found =
      std::ranges::find(all, int(NotificationIdentifier::JetpackRide24Hours), &Notifications::Notification::Id);
  ASSERT_NE(found, all.end());
  EXPECT_EQ(std::chrono::round<std::chrono::minutes>(found->Time - Clock::Instance().UtcNow()).count(), 120);
}

TEST(JetpackRide, ExplainsItselfAsSoonAsItIsThereAndNoOtherTile) {
  RideGame ride(30);
  DailyBonusService::Instance().InformDailyBonusAvailability(true);  // explained first, after a level
  MainSceneTutorialService::Instance().SetCanShowTutorial(true);
  ride.Answer(0);
  RideEvent().Arrive();
  ride.Game.RunUntil([] { return MainSceneTutorialService::Instance().IsTutorialActive(); }, 5);
  ride.Game.Run(2);
  ride.Game.Tap(ride.Tile()->Object());
  EXPECT_TRUE(HeadlessGame::TopDialog<GenericStepTutorialDialog>());
}

TEST(JetpackRide, FromTheFirstSightToTheLastReward) {
  RideGame ride(30);
  HeadlessGame& game = ride.Game;
  ride.Answer(0, 2);
  RideEvent().Arrive();
  game.RunUntil([&] { return ride.Tile() && ride.Tile()->Active(); }, 5);
  Ride().SetTutorialAsShown();

  // The third won level reaches the first checkpoint.
  ride.GoHome([] { Play("W"); });
  game.Run(4);
  EXPECT_EQ(Ride().GetRewardCountWaitingForClaim(), 1);
  if (!HeadlessGame::TopDialog<JetpackRideInfoDialog>()) game.Tap(ride.Tile()->Object());
  game.Run(5);
  const int before = Coins();
  game.TapInDialog("Content/Tower/Rows/Platform0/Claim");
  game.TapInDialog("Content/Close");
  EXPECT_EQ(Coins(), before + 10);
  game.RunUntil([] { return HeadlessGame::TopDialog<RewardDialogBase>(); }, 2);
  game.Run(2);
  game.TapInDialog("Touch");
  game.Run(4);
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 0);
}
}  // namespace
}  // namespace game
