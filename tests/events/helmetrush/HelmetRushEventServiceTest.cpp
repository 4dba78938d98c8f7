#include "events/helmetrush/HelmetRushEventService.h"

#include <HelmetRush/getHelmetRushInfoResponseMessage.pb.h>
#include <HelmetRush/joinHelmetRushResponseMessage.pb.h>
#include <HelmetRush/setHelmetRushStateMessage.pb.h>
#include <HelmetRush/setHelmetRushStateResponseMessage.pb.h>
#include <getLastShownEventsResponseMessage.pb.h>
#include <gmock/gmock.h>

#include <random>

#include "database/dao/GeneralDao.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "events/helmetrush/HelmetRushInfoDialog.h"
#include "events/helmetrush/HelmetRushResultDialog.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/ServerClaim.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
using enum HelmetRushEventState;

// Steps of 2, 3 and 5 helmets pay 10, 20 and 30 coins, the first two ranks 500 and 200.
const std::string Race = R"({"is_marathon_active": true,
  "segments": [{"steps": [{"target": 2, "rewards": [{"reward_type": 2, "amount": 10}]},
                          {"target": 3, "rewards": [{"reward_type": 2, "amount": 20}]},
                          {"target": 5, "rewards": [{"reward_type": 2, "amount": 30}]}]}],
  "rank_rewards": [{"rewards": [{"reward_type": 2, "amount": 500}]}, {"rewards": [{"reward_type": 2, "amount": 200}]}]})";
constexpr int Id = 41;

HelmetRushEventService& Rush() {
  return HelmetRushEventService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}
void Win() {
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(3, 0);
}
LiveEvent Event(int secondsLeft = 7200) {
  return {.Type = EventType::HelmetRush, .Data = Race, .SecondsLeft = secondsLeft};
}
// The player has joined the race on an earlier day.
void Join(HelmetRushMetaEntity meta) {
  meta.Id = Id;
  meta.IsMarathonActive = true;
  meta.LastSyncedProgress = std::max(meta.LastSyncedProgress, meta.HelmetProgress);
  meta.IsJoinedToChallenge = meta.LastSyncedProgress > 0;
  HelmetRushMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<HelmetRushMetaEntity>(meta));
}
// A player who takes part, and no server.
struct RaceWorld : ServiceWorld {
  explicit RaceWorld(const HelmetRushMetaEntity& meta) {
    Rush().Initialize();
    InventoryService::Instance().SetCurrentLevel(40);
    Event().Arrive();
    Join(meta);
  }
};
pb::HelmetRushInfoMeta Record(int progress, int rank = 1) {
  pb::HelmetRushInfoMeta record;
  record.set_eventid(Id);
  record.set_progress(progress);
  record.set_rank(rank);
  record.set_ismarathonactive(true);
  return record;
}
pb::SetHelmetRushStateResponseMessage StateAnswer(int status, const pb::HelmetRushInfoMeta& record) {
  pb::SetHelmetRushStateResponseMessage answer;
  answer.set_status(status);
  *answer.mutable_infometa() = record;
  return answer;
}
pb::GetHelmetRushInfoResponseMessage Standings(const pb::HelmetRushInfoMeta& record, int players) {
  pb::GetHelmetRushInfoResponseMessage answer;
  *answer.mutable_infometa() = record;
  for (int rank = 1; rank <= players; ++rank) {
    auto& player = *answer.add_participants();
    player.set_userid(rank == record.rank() ? GameServer::FirstPlayer : 5000 + rank);
    player.set_progress(10 * (players - rank));
  }
  return answer;
}

TEST(HelmetRushEventService, ItsStateFollowsFromRowsLevelAndClock) {
  const struct {
    int Level, SecondsLeft;
    std::optional<int> Helmets;  // none: the player has not joined it
    bool IsClaimed;
    HelmetRushEventState State;
  } cases[] = {{30, 7200, {}, false, WaitingForJoin},
               {29, 7200, 0, false, WaitingForLevelRequirement},
               {30, 7200, 0, false, WaitingForChallengeJoin},
               {30, 3599, 0, false, NotAvailable},
               {30, 3599, 5, false, Playing},
               {30, 0, 5, false, WaitingForClaim},
               {30, 0, 5, true, Finished}};
  for (const auto& [level, secondsLeft, helmets, isClaimed, state] : cases) {
    ServiceWorld world;
    Rush().Initialize();
    InventoryService::Instance().SetCurrentLevel(level);
    Event().Arrive();
    if (helmets) Join({.HelmetProgress = *helmets, .IsRankRewardClaimed = isClaimed});
    world.Pass(7200 - secondsLeft);
    EXPECT_EQ(Rush().State(), state) << "level " << level << ", " << secondsLeft << " s left";
  }
}

TEST(HelmetRushEventService, LevelsWonInARowBringMoreAndMoreHelmets) {
  RaceWorld world({.HelmetProgress = 1});
  std::vector<int> helmets;
  for (int i = 0; i < 6; ++i) {
    Win();
    helmets.push_back(Rush().CurrentProgress());
  }
  EXPECT_THAT(helmets, testing::ElementsAre(2, 4, 8, 14, 24, 34));
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
  Win();
  EXPECT_EQ(Rush().CurrentProgress(), 35);

  Join({.HelmetProgress = 148, .WinStreak = 4, .LastSyncedProgress = 50});
  HelmetRushMetaDao::Instance().GetMetaEntity(Id)->LastSyncedProgress = 50;
  Win();
  EXPECT_EQ(Rush().CurrentProgress(), 150) << "at most 100 more than the server knows";
  world.Pass(7200);
  Rush().Refresh();
  EXPECT_EQ(Rush().CurrentProgress(), 50) << "what it has not heard of in time does not count";
}

TEST(HelmetRushEventService, AKilledLevelKeepsTheStreakThatItPutsAtRisk) {
  const RaceWorld world({.HelmetProgress = 9, .WinStreak = 3});
  UserService::Instance().OnLevelStart();
  EXPECT_EQ(Rush().CurrentWinStreak(), 0) << "whoever closes the game loses it";
  const std::string saved = GameplayCacheService::Instance().Serialize();
  HelmetRushMetaDao::Instance().GetMetaEntity(Id)->WinStreak = 0;
  Event().Arrive();
  ASSERT_TRUE(GameplayCacheService::Instance().Deserialize(saved));
  UserService::Instance().OnLevelResume();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Rush().CurrentProgress(), 15);
}

TEST(HelmetRushEventService, WhoIsCalledHomeByTheServerKeepsHisStreak) {
  const RaceWorld world({.HelmetProgress = 9, .WinStreak = 3});
  UserService::Instance().OnLevelStart();
  Rush().OnMainSceneInitialize();
  EXPECT_EQ(Rush().CurrentWinStreak(), 3);
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
  Rush().OnMainSceneInitialize();
  EXPECT_EQ(Rush().CurrentWinStreak(), 0);
}

TEST(HelmetRushEventService, AtHomeItsTileCountsTheStepsOfEarlierLevels) {
  const RaceWorld world({.HelmetProgress = 9});
  Rush().OnMainSceneInitialize();
  EXPECT_FALSE(Rush().ShouldShowCallToClaim()) << "that is for new ones";
  EXPECT_EQ(Rush().CurrentMeta()->LastSeenClaimableMarathonRewardCount, 2);
}

// A game whose server knows the player's part in the race.
struct RaceGame {
  explicit RaceGame(const HelmetRushMetaEntity& meta, int secondsLeft = 7200)
      : Game({.Level = 40, .Files = Server.Settings()}) {
    Event(secondsLeft > 0 ? secondsLeft : 1).Arrive();
    Game.Run(1);
    Join(meta);
    Game.Run(secondsLeft > 0 ? 0 : 2);
    Rush().Refresh();
  }
  GameServer Server;
  HeadlessGame Game;
};

TEST(HelmetRushEventService, TheFirstWonLevelBringsThePlayerIntoTheRace) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  Event().Arrive();
  game.RunUntil([] { return Rush().State() == WaitingForChallengeJoin; }, 5);
  Win();
  EXPECT_EQ(Rush().CurrentProgress(), 0) << "until the server has found a group";
  game.RunUntil([] { return Rush().IsPlaying(); }, 5);
  EXPECT_EQ(Rush().CurrentProgress(), 1);
  Win();
  EXPECT_EQ(Rush().CurrentProgress(), 3);
  game.Run(1);
  EXPECT_EQ(Rush().CurrentRank(), 14);
}

TEST(HelmetRushEventService, WhoHadTheLessonInAnEarlierRaceNeedsNoneOnHisNextPhone) {
  RaceGame race({.HelmetProgress = 9, .IsWaitingFingerTutorial = true});
  GeneralDao::Instance().SetEventTutorialAsShown(EventType::HelmetRush);
  Win();
  race.Game.Run(0.5);
  const auto said = race.Server.Said<pb::SetHelmetRushStateMessage>(pb::SET_HELMET_RUSH_STATE_MSG);
  EXPECT_EQ(said.eventid(), Id);
  EXPECT_FALSE(said.iswaitingforfingertutorial());
}

TEST(HelmetRushEventService, ANewPhoneTakesUpARaceThatItHasNotIntroduced) {
  GameServer server;
  pb::GetHelmetRushInfoResponseMessage known = Standings(Record(9), 14);
  constexpr int needSync = 3;
  known.set_status(needSync);
  server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, known);
  pb::GetLastShownEventsResponseMessage shown;
  auto& last = *shown.add_events();
  last.set_type(EventType::HelmetRush);
  last.set_id(Id);
  server.Reply(pb::GET_LAST_SHOWN_EVENTS_MSG, shown);
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  LiveEvent{.Type = EventType::HelmetRush, .Data = Race, .IsShown = false}.Arrive();
  game.Run(1);
  EXPECT_EQ(Rush().CurrentProgress(), 9) << "its record has come before the game knows that it was seen elsewhere";
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene});
  game.RunUntil([] { return Rush().IsPlaying(); }, 10);
  EXPECT_FALSE(server.Known().HasSaid(pb::JOIN_HELMET_RUSH_MSG)) << "he has joined it already";
}

TEST(HelmetRushEventService, PaysARankOnceWhateverBecomesOfTheAnswers) {
  auto claimed = Record(9), ofAnother = Record(9);
  claimed.set_isrankrewardclaimed(true);
  ofAnother.set_eventid(7);
  const struct {
    const char* Name;
    std::vector<pb::SetHelmetRushStateResponseMessage> Answers;  // to one claim after the other
    int Coins;
  } cases[] = {
      {"granted", {StateAnswer(0, Record(9))}, 500},
      {"granted to both of two taps", {StateAnswer(0, Record(9)), StateAnswer(0, Record(9))}, 500},
      {"refused, then granted", {StateAnswer(4, Record(9)), StateAnswer(0, Record(9))}, 500},
      {"claimed on another device", {StateAnswer(4, claimed)}, 0},
      {"claimed on another device, and refused", {StateAnswer(2, claimed)}, 0},
      {"paid, and then the server has forgotten it", {StateAnswer(0, Record(9)), StateAnswer(4, Record(9))}, 500},
      {"empty", {{}}, 0},
      {"of another event", {StateAnswer(0, ofAnother)}, 0}};
  for (const auto& [name, answers, coins] : cases) {
    RaceGame race({.HelmetProgress = 9, .Rank = 1, .LastClaimedMarathonStep = 2}, 0);
    ASSERT_EQ(Rush().State(), WaitingForClaim) << name;
    const int before = Coins();
    for (const auto& answer : answers) {
      race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, answer);
      Rush().ClaimRank({}, {}, {});
      Rush().ClaimRank({}, {}, {});
      race.Game.Run(0.5);
    }
    EXPECT_EQ(Coins() - before, coins) << name;
  }
}

TEST(HelmetRushEventService, PaysARankWhoseFirstAnswerGotLost) {
  RaceGame race({.HelmetProgress = 9, .Rank = 1, .LastClaimedMarathonStep = 2}, 0);
  race.Game.IgnoreErrors();
  const int before = Coins();
  auto claimed = Record(9);
  claimed.set_isrankrewardclaimed(true);
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(4, claimed));
  race.Server.Next({.Status = 0}, 99, pb::SET_HELMET_RUSH_STATE_MSG);
  Rush().ClaimRank({}, {}, {});
  race.Game.Run(0.5);
  EXPECT_EQ(Coins(), before);
  race.Server.Next({}, 0);
  Rush().ClaimRank({}, {}, {});
  race.Game.Run(0.5);
  EXPECT_EQ(Coins() - before, 500);
}

TEST(HelmetRushEventService, PaysAGrantedRankAlthoughAnotherTryWasRefusedMeanwhile) {
  RaceGame race({.HelmetProgress = 9, .Rank = 1, .LastClaimedMarathonStep = 2}, 0);
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(9)));
  const int before = Coins();
  Rush().ClaimRank({}, {}, {});
  ServerClaim("helmet_rush_rank", Id, 0).Forget();
  race.Game.Run(0.5);
  EXPECT_EQ(Coins() - before, 500);
}

TEST(HelmetRushEventService, StillOwesAGrantedRankWhoseAnswerFoundNoRecord) {
  RaceGame race({.HelmetProgress = 9, .Rank = 1, .LastClaimedMarathonStep = 2}, 0);
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(9)));
  Rush().ClaimRank({}, {}, {});
  HelmetRushMetaDao::Instance().RemoveEntry(Id);
  race.Game.Run(0.5);
  EXPECT_TRUE(ServerClaim("helmet_rush_rank", Id, 0).IsNoted());
}

TEST(HelmetRushEventService, ARaceThatTheServerHasForgottenMakesRoomForTheNext) {
  RaceGame race({.HelmetProgress = 9, .Rank = 1}, 0);
  LiveEvent next = Event();
  next.Id = Id + 1;
  next.IsShown = false;
  next.Arrive();
  EXPECT_EQ(Rush().CurrentEventId(), Id) << "its rank is still to be paid";
  pb::GetHelmetRushInfoResponseMessage forgotten;
  constexpr int notJoined = 1;
  forgotten.set_status(notJoined);
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, forgotten);
  Rush().OnFullSync();
  race.Game.Run(0.5);
  EXPECT_EQ(Rush().CurrentEventId(), next.Id);
}

TEST(HelmetRushEventDisplay, AsksThePlayerToClaimTheStepsOfHisLastLevel) {
  RaceGame race({.HelmetProgress = 1, .WinStreak = 1});
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] { Win(); }});
  race.Game.RunUntilSceneIsOpen();
  const auto* tile = MenuDisplayService::Instance().FindDisplay(DisplayType::HelmetRush);
  const SceneObject& call = *tile->Object().Find("Face/Call");
  EXPECT_FALSE(call.IsActive()) << "the helmets have yet to fly";
  race.Game.Run(4);
  EXPECT_TRUE(call.IsActive());
}

// This phone learns of the claimed steps while it claims them itself.
TEST(HelmetRushEventService, PaysNoStepsThatAnotherDeviceHasClaimed) {
  RaceGame race({.HelmetProgress = 6});
  auto claimed = Record(6);
  claimed.set_lastclaimedmarathonstep(2);
  auto standings = Standings(claimed, 14);
  constexpr int needSync = 3;
  standings.set_status(needSync);
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, standings);
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, claimed));
  const int before = Coins();
  Rush().OnFullSync();
  Rush().TryClaimSteps({}, {});
  race.Game.Run(1);
  EXPECT_EQ(Coins(), before);
  EXPECT_EQ(Rush().ClaimedSteps(), 2);
}

TEST(HelmetRushEventService, PaysTheStepsOfHelmetsOfWhichTheRanksAnswerTellsFirst) {
  RaceGame race({.HelmetProgress = 2, .Rank = 1, .LastClaimedMarathonStep = 1}, 0);
  const int before = Coins();
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(5)));
  Rush().ClaimRank({}, {}, {});
  race.Game.Run(0.5);
  EXPECT_EQ(Coins() - before, 500 + 20);
}

TEST(HelmetRushEventService, PaysEachStepOnceWhenTheInfoDialogIsOpenedAgainBeforeTheAnswer) {
  RaceGame race({.HelmetProgress = 6});
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(6)));
  const int before = Coins();
  EXPECT_TRUE(Rush().TryClaimSteps({}, {}));
  EXPECT_TRUE(Rush().TryClaimSteps({}, {}));
  race.Game.Run(1);
  EXPECT_EQ(Coins() - before, 30);
  EXPECT_EQ(Rush().ClaimedSteps(), 2);
  EXPECT_FALSE(Rush().TryClaimSteps({}, {}));
}

TEST(HelmetRushEventService, GivesNothingAwayForAnswersThatMakeNoSense) {
  std::mt19937 random(5);
  const auto any = [&] {
    static constexpr int64_t numbers[] = {0, 1, 2, 3, 4, 5, 41, -1, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
    return numbers[random() % std::size(numbers)];
  };
  RaceGame race({.HelmetProgress = 9, .Rank = 1});
  race.Game.IgnoreErrors();
  const int before = Coins();
  for (int i = 0; i < 150; ++i) {
    pb::HelmetRushInfoMeta record;
    record.set_eventid(random() % 2 ? Id : any());
    record.set_segmentindex(int(any()));
    record.set_progress(int(any()));
    record.set_rank(int(any()));
    record.set_lastclaimedmarathonstep(int(any()));
    record.set_levelwinstreak(int(any()));
    record.set_isrankrewardclaimed(random() % 2);
    record.set_ismarathonactive(random() % 2);
    const int status = int(any());
    race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(status, record));
    auto standings = Standings(record, int(random() % 4));
    standings.set_status(status);
    race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, standings);
    pb::JoinHelmetRushResponseMessage joined;
    joined.set_status(status);
    *joined.mutable_infometa() = record;
    race.Server.Reply(pb::JOIN_HELMET_RUSH_MSG, joined);
    if (i % 3 == 0) Win();
    if (i % 5 == 0) HelmetRushFlow::OpenDialog();
    Rush().OnFullSync();
    Rush().OnMainSceneInitialize();
    race.Game.Run(0.1);
    if (i % 5 == 4) DialogService::Instance().CloseAllDialogs();
  }
  // Steps are reached by the helmets that the server tells of: three of them, and each is paid once.
  EXPECT_LE(Coins() - before, 60);
}

TEST(HelmetRushResultDialog, ShowsAndPaysTheRankThatTheServerHasGiven) {
  RaceGame race({.HelmetProgress = 9, .LastClaimedMarathonStep = 2, .IsClaimabilityConfirmed = true}, 0);
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, Standings(Record(10, 2), 15));
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(10, 2)));
  const int before = Coins();
  HelmetRushFlow::OpenDialog();
  race.Game.Run(1);
  ASSERT_TRUE(HeadlessGame::TopDialog<HelmetRushResultDialog>());
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Artwork/Result/Rank/Text"), "2");
  race.Game.TapInDialog("Content/Bottom/Continue");
  race.Game.RunUntil([] { return Rush().State() != WaitingForClaim; }, 5);
  EXPECT_EQ(Coins() - before, 230) << "with the last step of the road";
  race.Game.Run(1);
  EXPECT_FALSE(HeadlessGame::TopDialog<HelmetRushResultDialog>()) << "the gift is open";
}

// The road and the rank bring a wild card each, and every new card completes a set.
TEST(HelmetRushResultDialog, CelebratesSetsAfterTheLastPrize) {
  RaceGame race({.HelmetProgress = 9, .IsClaimabilityConfirmed = true}, 0);
  LiveEvent cards = Event(-1);
  cards.Data = R"({"is_marathon_active": true, "rank_rewards": [{"rewards": [{"reward_type": 2100, "amount": 1}]}],
    "segments": [{"steps": [{"target": 2, "rewards": [{"reward_type": 2100, "amount": 1}]}]}]})";
  cards.Arrive();
  CollectionWorld::Arrive();
  CollectionWorld::Answer(CollectionResponseStatus::Joined,
                          {.Cards = CollectionWorld::Sets(15, {104, 204}), .HasSeenStartDialog = true}, 1);
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, Standings(Record(9), 15));
  race.Server.Reply(pb::SET_HELMET_RUSH_STATE_MSG, StateAnswer(0, Record(9)));
  race.Game.Run(1);
  HelmetRushFlow::OpenDialog();
  race.Game.Run(1);
  race.Game.TapInDialog("Content/Bottom/Continue");
  std::vector<std::string> seen;
  for (int seconds = 0; seconds < 40; ++seconds) {
    race.Game.Run(1);
    const auto* dialog = DialogService::Instance().CurrentDialog();
    if (dialog && (seen.empty() || seen.back() != dialog->Object().Name())) seen.push_back(dialog->Object().Name());
    race.Game.Tap(Vec3(0));
  }
  EXPECT_THAT(seen, testing::ElementsAre("HelmetRushClaimDialogRank1", "DirectPackClaimDialog",
                                         "HelmetRushMarathonRewardClaimDialog", "DirectPackClaimDialog",
                                         "CollectionSetCompletedDialog"));
}

TEST(HelmetRushResultDialog, AsksForTheRanksAlsoBelowAnotherDialog) {
  RaceGame race({.HelmetProgress = 9, .LastClaimedMarathonStep = 2, .IsClaimabilityConfirmed = true}, 0);
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, Standings(Record(10, 2), 15));
  HelmetRushFlow::OpenDialog();
  race.Game.RunUntil([] { return HeadlessGame::TopDialog<HelmetRushResultDialog>(); }, 1);
  SettingsDialog::Open();
  race.Game.Run(1);
  race.Game.PressBack();
  race.Game.Run(0.5);
  ASSERT_TRUE(HeadlessGame::TopDialog<HelmetRushResultDialog>());
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Artwork/Result/Rank/Text"), "2");
}

TEST(HelmetRushInfoDialog, OpensByItselfWhenTheFirstHelmetHasArrived) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  Event().Arrive();
  game.RunUntil([] { return Rush().State() == WaitingForChallengeJoin; }, 5);
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] { Win(); }});
  game.RunUntil([] { return HeadlessGame::TopDialog<HelmetRushInfoDialog>(); }, 10);
  EXPECT_THAT(game.Sounds(), testing::Contains("helmet_rush_collect"));
  game.TapInDialog("Content/Top/Close");
  game.Run(3);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog()) << "once is enough";
}

TEST(HelmetRushInfoDialog, ClosesWhenTheServerDoesNotSendTheStandings) {
  RaceGame race({.HelmetProgress = 9});
  race.Server.Reply(pb::GET_HELMET_RUSH_INFO_MSG, Standings(Record(9), 0));
  HelmetRushFlow::OpenDialog();
  EXPECT_TRUE(HeadlessGame::TopDialog<HelmetRushInfoDialog>());
  race.Game.Run(2);
  EXPECT_FALSE(HeadlessGame::TopDialog<HelmetRushInfoDialog>());
}
}  // namespace
}  // namespace game
