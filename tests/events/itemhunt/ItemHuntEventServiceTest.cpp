#include "events/itemhunt/ItemHuntEventService.h"

#include <ItemHunt/claimItemHuntResponseMessage.pb.h>
#include <ItemHunt/getItemHuntInfoResponseMessage.pb.h>
#include <ItemHunt/itemHuntParticipantMeta.pb.h>
#include <ItemHunt/joinItemHuntChallengeResponseMessage.pb.h>
#include <ItemHunt/joinItemHuntResponseMessage.pb.h>
#include <ItemHunt/setItemHuntStateResponseMessage.pb.h>
#include <gmock/gmock.h>

#include <random>

#include "events/itemhunt/ItemHuntFlowTasks.h"
#include "events/itemhunt/ItemHuntInfoDialog.h"
#include "events/itemhunt/ItemHuntResultDialog.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/GenericRewardDialog.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/ServerClaim.h"
#include "player/UserService.h"
#include "tests/assets/content/Downloads.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
namespace {
using enum ItemHuntState;

// Bars of 100 and 200 let everything count 2 and 3 times, for 10 and 15 minutes. The first two ranks pay 500 and 200.
const std::string Data = R"({"variant_data": {"is_enabled": true, "unlock_level": 26, "last_join_duration": 3600,
  "rank_rewards": [[{"reward_type": 2, "amount": 500}], [{"reward_type": 2, "amount": 200}]],
  "boost_mode": {"boost_force_open_count": -1, "loop_type": -1, "boost_modes": [
    {"target_score": 100, "multiplier": 2, "duration": 600}, {"target_score": 200, "multiplier": 3, "duration": 900}]}}})";
constexpr int Id = 41;

ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}
LiveEvent Event(int secondsLeft = 7200) {
  return {.Type = EventType::ItemHunt, .Data = Data, .SecondsLeft = secondsLeft};
}
// Wins a level in which `items` were found.
void Win(int items) {
  UserService::Instance().OnLevelStart();
  GameplayCacheService::Instance().ItemHuntProgress = items;
  UserService::Instance().OnLevelWon(3, 0);
}
pb::ItemHuntInfoMeta Record(bool isFinished = false) {
  pb::ItemHuntInfoMeta record;
  record.set_eventid(Id);
  record.set_isjoinedtochallenge(true);
  record.set_isfinished(isFinished);
  return record;
}
template <class Answer>
Answer AnswerOf(int status, const pb::ItemHuntInfoMeta& record) {
  Answer answer;
  answer.set_status(status);
  *answer.mutable_infometa() = record;
  return answer;
}
// The player hunts already, and `rank` - 1 others have found more.
pb::GetItemHuntInfoResponseMessage Standings(int players, int rank) {
  auto answer = AnswerOf<pb::GetItemHuntInfoResponseMessage>(0, Record());
  for (int i = 1; i <= players; ++i) {
    auto& player = *answer.add_participants();
    player.set_userid(i == rank ? GameServer::FirstPlayer : 5000 + i);
    player.set_progress(i < rank ? 1000 - i : 0);
    player.set_updatetime(-i);
  }
  return answer;
}

// A game whose server knows the player's part in the hunt.
struct HuntGame {
  explicit HuntGame(ItemHuntMetaEntity meta = {.IsJoinedToChallenge = true}, int secondsLeft = 7200, int rank = 1,
                    std::filesystem::path data = {})
      : Game({.Level = 40, .Data = std::move(data), .Files = Server.Settings()}) {
    Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, Standings(5, rank));
    meta.Id = Id;
    ItemHuntMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<ItemHuntMetaEntity>(meta));
    Event(std::max(secondsLeft, 1)).Arrive();
    Game.Run(secondsLeft > 0 ? 1 : 3);
    Hunt().Refresh();
  }
  GameServer Server;
  HeadlessGame Game;
};

TEST(ItemHuntBoostModes, KnowWhichBarAnyNumberOfPointsFills) {
  const auto modes = [](int loopType) {
    std::string data = Data;
    data.replace(data.find("-1, \"boost_modes"), 2, std::to_string(loopType));
    return *ItemHuntEventData(data).BoostModes;
  };
  using Place = std::tuple<int, int, int, int64_t>;
  const struct {
    int LoopType, Points;
    std::optional<int64_t> Running;
    Place Expected;
  } cases[] = {{-1, 0, {}, {0, 0, 0, 0}},      {-1, 150, {}, {1, 50, 1, 600}},   {-1, 100, 200, {0, 100, 1, 400}},
               {-1, 100, {}, {1, 0, 1, 600}},  {-1, 300, {}, {-1, -1, 2, 1500}}, {1, 550, {}, {1, 50, 3, 2400}},
               {2, 350, {}, {0, 50, 2, 1500}}, {2, 400, 100, {0, 100, 3, 2000}}, {9, 450, {}, {1, 50, 3, 2100}}};
  for (const auto& [loopType, points, running, expected] : cases) {
    const auto place = modes(loopType).PlaceOf(points, running, 7);
    EXPECT_EQ(Place(place.Index, place.Progress, place.ActivationCount, place.ActiveDuration), expected)
        << points << " points, loop type " << loopType;
  }
  const auto random = modes(0).PlaceOf(5000, {}, 7);
  EXPECT_EQ(random.Index, modes(0).PlaceOf(5000, {}, 7).Index) << "the same for the same player";
  EXPECT_LT(random.Progress, 200);
}

TEST(ItemHuntEventService, ItsStateFollowsFromRowsLevelAndClock) {
  const struct {
    int Level, SecondsLeft;
    std::optional<ItemHuntMetaEntity> Meta;
    ItemHuntState State;
  } cases[] = {
      {40, 7200, {}, WaitingForJoin},
      {25, 7200, ItemHuntMetaEntity{}, WaitingForLevelRequirement},
      {40, 7200, ItemHuntMetaEntity{}, WaitingForStart},
      {40, 3600, ItemHuntMetaEntity{}, WaitingForFinish},
      {40, 3000, ItemHuntMetaEntity{.IsWaitingForFingerTutorial = true, .IsJoinedToChallenge = true},
       WaitingForTutorial},
      {40, 3000, ItemHuntMetaEntity{.IsJoinedToChallenge = true}, Playing},
      {40, -5, ItemHuntMetaEntity{.IsJoinedToChallenge = true}, WaitingForClaim},
      {40, -5, ItemHuntMetaEntity{.IsWaitingForFingerTutorial = true, .IsJoinedToChallenge = true}, WaitingForClaim},
      {40, -5, ItemHuntMetaEntity{.IsJoinedToChallenge = true, .IsFinished = true}, Finished}};
  HeadlessGame game;
  int id = 1;
  for (const auto& [level, secondsLeft, meta, state] : cases) {
    InventoryService::Instance().SetCurrentLevel(level);
    if (meta) {
      const auto row = std::make_shared<ItemHuntMetaEntity>(*meta);
      row->Id = ++id;
      ItemHuntMetaDao::Instance().InsertOrUpdateEntity(row);
    }
    LiveEvent event = Event(secondsLeft);
    event.Id = id;
    event.Arrive();
    game.Run(1);
    EXPECT_EQ(Hunt().State(), state) << "level " << level << ", " << secondsLeft << " s left";
    ItemHuntMetaDao::Instance().RemoveEntry(id);
    Hunt().Refresh();
  }
}

TEST(ItemHuntEventService, AFullBarLetsTheThingsOfLaterLevelsCountTwice) {
  HuntGame hunt;
  ASSERT_EQ(Hunt().State(), Playing);
  Win(50);
  EXPECT_EQ(Hunt().BoostPlace().Progress, 50);
  Win(80);
  EXPECT_EQ(Hunt().TotalProgress(), 130) << "the win that fills the bar counts once";
  EXPECT_TRUE(Hunt().IsBoostModeActive());
  EXPECT_EQ(Hunt().BoostPlace().Progress, 100) << "what is too much for the bar is lost to it";
  Win(10);
  EXPECT_EQ(Hunt().TotalProgress(), 150);

  UserService::Instance().OnLevelStart();
  GameplayCacheService::Instance().ItemHuntProgress = 10;
  ItemHuntMetaDao::Instance().GetMetaEntity(Id)->BoostEndTime = 1;
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Hunt().TotalProgress(), 170) << "a level keeps what it began with";
  EXPECT_EQ(Hunt().BoostPlace().Index, 1);
  EXPECT_EQ(Hunt().BoostPlace().Progress, 0);
}

TEST(ItemHuntEventService, OfflineOnlySoMuchIsCountedAheadOfTheServer) {
  HuntGame hunt({.NonBoostedProgress = 2500, .IsJoinedToChallenge = true, .LastSyncedProgress = 500});
  ItemHuntMetaDao::Instance().GetMetaEntity(Id)->LastSyncedProgress = 500;
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Win(80);
  EXPECT_EQ(Hunt().TotalProgress(), 2580);
  Win(200);
  EXPECT_EQ(Hunt().TotalProgress(), 2600);
}

TEST(ItemHuntEventService, TheFirstWonLevelBringsThePlayerIntoTheHunt) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  Event().Arrive();
  game.RunUntil([] { return Hunt().State() == WaitingForStart; }, 5);
  Win(30);
  MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // as after the lesson of another tile
  game.RunUntil([] { return Hunt().State() == WaitingForTutorial; }, 5);
  EXPECT_EQ(Hunt().TotalProgress(), 0) << "that level counts nothing";
  EXPECT_TRUE(
      FlowTaskService::Instance()
          .Lane(FlowTaskLaneType::MainScene)
          .Find(int(MainSceneFlowTaskOrder::DisplayTutorial), {.Active = true, .Upcoming = true, .Running = true}))
      << "and what the next ones count is explained at once";
  Hunt().SetTutorialAsShown();
  Win(30);
  Hunt().OnMainSceneInitialize();
  game.Run(1);
  EXPECT_EQ(Hunt().TotalProgress(), 30);
  EXPECT_EQ(Hunt().CurrentRank(), 14);
}

TEST(ItemHuntEventService, PaysARankOnceWhateverBecomesOfTheAnswers) {
  using Claimed = pb::ClaimItemHuntResponseMessage;
  auto foreign = Record(true);
  foreign.set_eventid(7);
  const struct {
    const char* Name;
    int Rank;
    std::vector<Claimed> Answers;  // to one claim after the other
    int Coins;
  } cases[] = {
      {"granted", 2, {AnswerOf<Claimed>(0, Record(true))}, 200},
      {"granted, and still not finished", 2, {AnswerOf<Claimed>(0, Record()), AnswerOf<Claimed>(0, Record())}, 200},
      {"refused, then granted", 2, {AnswerOf<Claimed>(3, Record()), AnswerOf<Claimed>(0, Record(true))}, 200},
      {"claimed on another device", 2, {AnswerOf<Claimed>(3, Record(true))}, 0},
      {"a rank without a prize", 4, {AnswerOf<Claimed>(0, Record(true))}, 0},
      {"the player stands in no list", 9, {AnswerOf<Claimed>(0, Record(true))}, 0},
      {"empty", 1, {{}}, 0},
      {"of another event", 1, {AnswerOf<Claimed>(0, foreign)}, 0}};
  for (const auto& [name, rank, answers, coins] : cases) {
    HuntGame hunt({.IsJoinedToChallenge = true}, 0, rank);
    if (rank > 5) hunt.Game.IgnoreErrors();
    ASSERT_EQ(Hunt().State(), WaitingForClaim) << name;
    Hunt().GetParticipants({}, {});
    hunt.Game.Run(0.5);
    const int before = Coins();
    int shown = 0;
    const auto show = [&shown](int, const std::vector<RewardData>& rewards) {
      for (const RewardData& reward : rewards) shown += reward.Amount;
    };
    for (const auto& answer : answers) {
      hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, answer);
      Hunt().ClaimRank({&Hunt(), show}, {});
      Hunt().ClaimRank({}, {});
      hunt.Game.Run(0.5);
    }
    EXPECT_EQ(Coins() - before, coins) << name;
    EXPECT_EQ(shown, coins) << name;
    const bool isOver = answers.back().infometa().eventid() == Id;  // no other answer settles the claim
    EXPECT_EQ(Hunt().State() != WaitingForClaim, isOver) << name;
  }
}

TEST(ItemHuntEventService, PaysTheRankThatWasSeenAlsoWhenItsListHasGone) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2);
  ItemHuntFlow::Instance().OpenFromTile(false);
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<ItemHuntResultDialog>(); }, 5);
  const int before = Coins();
  LiveEvent changed = Event(-5);
  changed.Data += " ";
  changed.Arrive();
  hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(0, Record(true)));
  hunt.Game.TapInDialog("Content/Bottom/Continue");
  hunt.Game.Run(2);
  EXPECT_EQ(Coins() - before, 200);
}

TEST(ItemHuntEventService, PaysALostClaimWithTheNextRecordAlthoughAnotherTryWasRefused) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2);
  hunt.Game.IgnoreErrors();
  ItemHuntFlow::RegisterResult();  // as at the end of a level
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<ItemHuntResultDialog>(); }, 10);
  DialogService::Instance().CloseAllDialogs();
  Hunt().GetParticipants({}, {});
  hunt.Game.Run(0.5);
  const int before = Coins();
  hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(1, {}));
  Hunt().ClaimRank({}, {});
  hunt.Game.Run(0.5);
  EXPECT_EQ(Coins(), before);
  hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, AnswerOf<pb::GetItemHuntInfoResponseMessage>(0, Record(true)));
  for (int i = 0; i < 2; ++i) {
    Hunt().OnMainSceneInitialize();
    hunt.Game.Run(0.5);
  }
  EXPECT_EQ(Coins() - before, 200);
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<GenericRewardDialog>(); }, 5);
}

TEST(ItemHuntEventService, PaysARankWhoseFirstAnswerGotLost) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2);
  hunt.Game.IgnoreErrors();
  Hunt().GetParticipants({}, {});
  hunt.Game.Run(0.5);
  const int before = Coins();
  hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(3, Record(true)));
  hunt.Server.Next({.Status = 0}, 99, pb::CLAIM_ITEM_HUNT_MSG);
  Hunt().ClaimRank({}, {});
  hunt.Game.Run(0.5);
  EXPECT_EQ(Coins(), before);
  hunt.Server.Next({}, 0);
  Hunt().ClaimRank({}, {});
  hunt.Game.Run(0.5);
  EXPECT_EQ(Coins() - before, 200);
}

TEST(ItemHuntEventService, PaysAGrantedClaimAlthoughAnotherTryWasRefusedMeanwhile) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2);
  Hunt().GetParticipants({}, {});
  hunt.Game.Run(0.5);
  const int before = Coins();
  hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(0, Record(true)));
  Hunt().ClaimRank({}, {});
  ServerClaim("item_hunt_rank", Id, 0).Forget();
  hunt.Game.Run(0.5);
  EXPECT_EQ(Coins() - before, 200);
}

TEST(ItemHuntEventService, PaysOnceWhereverTheGameIsKilledInAClaim) {
  const FreshFolder top;
  const auto copy = [&top](const char* moment) { CopyData(top / "first", top / moment); };
  int before = 0;
  {
    HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2, top / "first");
    hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(0, Record(true)));
    Hunt().GetParticipants({}, {});
    hunt.Game.Run(0.5);
    before = Coins();
    const Subscription granted =
        InventoryService::Instance().OnCoinsAmountChanged.Subscribe({&Hunt(), [&] { copy("granting"); }});
    Hunt().ClaimRank({}, {});
    copy("asking");
    hunt.Game.Run(0.5);
    copy("after");
  }
  for (const char* moment : {"asking", "granting", "after"}) {
    GameServer server;
    server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, AnswerOf<pb::GetItemHuntInfoResponseMessage>(0, Record(true)));
    HeadlessGame game({.Data = top / moment, .Files = server.Settings()});
    game.Run(2);
    EXPECT_EQ(Coins() - before, 200) << moment;
  }
}

TEST(ItemHuntEventService, AnEventThatThePlayerHasMissedMakesRoomForTheNext) {
  HuntGame hunt({.IsJoinedToChallenge = false}, 3000);
  ASSERT_EQ(Hunt().State(), WaitingForFinish);
  LiveEvent next = Event(9000);
  next.Id = Id + 1;
  next.IsShown = false;
  next.Arrive();
  EXPECT_EQ(Hunt().CurrentEventId(), next.Id);
}

TEST(ItemHuntEventService, AnEventThatTheServerHasForgottenMakesRoomForTheNext) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0);
  LiveEvent next = Event();
  next.Id = Id + 1;
  next.IsShown = false;
  next.Arrive();
  EXPECT_EQ(Hunt().CurrentEventId(), Id) << "its rank is still to be paid";
  constexpr int notJoined = 1;
  hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, AnswerOf<pb::GetItemHuntInfoResponseMessage>(notJoined, {}));
  Hunt().OnFullSync();
  hunt.Game.Run(0.5);
  EXPECT_EQ(Hunt().CurrentEventId(), next.Id);
}

TEST(ItemHuntEventService, AsksForNewStandingsWhenTheClockWasMoved) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0);
  hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, Standings(5, 2));
  const auto rank = [&] {
    Hunt().GetParticipants({}, {});
    hunt.Game.Run(0.5);
    return Hunt().CurrentRank();
  };
  EXPECT_EQ(rank(), 2);
  hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, Standings(5, 4));
  EXPECT_EQ(rank(), 2) << "when the time is over the list changes no more";
  Hunt().OnTimeHack();
  EXPECT_EQ(rank(), 4);
}

TEST(ItemHuntEventService, GivesNothingAwayForAnswersThatMakeNoSense) {
  std::mt19937 random(5);
  const auto any = [&] {
    static constexpr int64_t numbers[] = {0, 1, 2, 3, 4, 5, 41, -1, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
    return numbers[random() % std::size(numbers)];
  };
  HuntGame hunt;
  hunt.Game.IgnoreErrors();
  const int before = Coins();
  for (int i = 0; i < 150; ++i) {
    pb::ItemHuntInfoMeta record;
    record.set_eventid(random() % 2 ? Id : any());
    record.set_boostedprogress(int(any()));
    record.set_nonboostedprogress(int(any()));
    record.set_collecteditemcount(int(any()));
    record.set_totalboostbarprogress(int(any()));
    record.set_boostendtime(any());
    record.set_iswaitingforfingertutorial(random() % 2);
    record.set_isjoinedtochallenge(random() % 4);
    record.set_isfinished(random() % 8 == 0);
    const int status = int(any());
    hunt.Server.Reply(pb::JOIN_ITEM_HUNT_MSG, AnswerOf<pb::JoinItemHuntResponseMessage>(status, record));
    hunt.Server.Reply(pb::JOIN_ITEM_HUNT_CHALLENGE_MSG,
                      AnswerOf<pb::JoinItemHuntChallengeResponseMessage>(status, record));
    hunt.Server.Reply(pb::SET_ITEM_HUNT_STATE_MSG, AnswerOf<pb::SetItemHuntStateResponseMessage>(status, record));
    auto standings = Standings(int(random() % 5), int(random() % 5));
    standings.set_status(status);
    *standings.mutable_infometa() = record;
    hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, standings);
    if (i % 3 == 0) Win(5);
    if (i % 5 == 0) ItemHuntFlow::Instance().OpenFromTile(false);
    Hunt().OnFullSync();
    Hunt().OnMainSceneInitialize();
    hunt.Game.Run(0.1);
    if (i % 5 == 4) DialogService::Instance().CloseAllDialogs();
  }
  EXPECT_EQ(Coins(), before) << "the player has claimed nothing";
}

TEST(ItemHuntResultDialog, ShowsAndPaysTheRankOfThePlayer) {
  HuntGame hunt({.IsJoinedToChallenge = true}, 0, 2);
  hunt.Server.Reply(pb::CLAIM_ITEM_HUNT_MSG, AnswerOf<pb::ClaimItemHuntResponseMessage>(0, Record(true)));
  const int before = Coins();
  ItemHuntFlow::Instance().OpenFromTile(false);
  hunt.Game.Run(1);
  ASSERT_TRUE(HeadlessGame::TopDialog<ItemHuntResultDialog>());
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Header/Result/Rank/Text"), "2");
  hunt.Game.TapInDialog("Content/Bottom/Continue");
  hunt.Game.RunUntil([] { return Hunt().State() != WaitingForClaim; }, 5);
  EXPECT_EQ(Coins() - before, 200);
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<GenericRewardDialog>(); }, 1);
  hunt.Game.TapInDialog("Touch");
  hunt.Game.RunUntil([] { return !HeadlessGame::TopDialog<GenericRewardDialog>(); }, 1);
}

TEST(ItemHuntResultDialog, OpensByItselfAfterTheLevelInWhichTheTimeRanOut) {
  HuntGame hunt;
  UserService::Instance().OnLevelStart();
  GameplayCacheService::Instance().ItemHuntProgress = 30;
  const auto event = Hunt().CurrentEvent();
  event->FinishTime = TimeService::Instance().CurrentTimeInSeconds();
  ItemHuntEventDao::Instance().UpdateEntity(event);
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Hunt().TotalProgress(), 0) << "too late";
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<ItemHuntResultDialog>(); }, 10);
}

TEST(ItemHuntInfoDialog, ClosesWhenTheServerDoesNotSendTheStandings) {
  HuntGame hunt;
  hunt.Game.Run(61);  // the list of the home screen is old by now
  hunt.Server.Reply(pb::GET_ITEM_HUNT_INFO_MSG, pb::GetItemHuntInfoResponseMessage());
  ItemHuntFlow::Instance().OpenFromTile(false);
  hunt.Game.RunUntil([] { return HeadlessGame::TopDialog<ItemHuntInfoDialog>(); }, 1);
  hunt.Game.RunUntil([] { return !HeadlessGame::TopDialog<ItemHuntInfoDialog>(); }, 6);
}

TEST(ItemHuntEventDisplay, WaitsForItsPicturesAndForTheirNextTry) {
  ContentServer server;
  const std::string bundle = ContentServer::PathOf("itemhunt");
  server.ShowPage(bundle, {.Status = 404});
  HeadlessGame game({.Level = 24, .Files = server.Settings(server.Files()), .HasDownloads = true});
  game.IgnoreErrors();
  InventoryService::Instance().SetCurrentLevel(40);
  ItemHuntMetaDao::Instance().InsertOrUpdateEntity(
      std::make_shared<ItemHuntMetaEntity>(ItemHuntMetaEntity{.Id = Id, .IsJoinedToChallenge = true}));
  Event().Arrive();
  const auto tile = [] { return MenuDisplayService::Instance().FindDisplay(DisplayType::ItemHunt); };
  game.Run(20);  // all tries fail
  EXPECT_EQ(Hunt().State(), WaitingForDLC);
  EXPECT_FALSE(tile() && tile()->Active());
  server.ShowFolder("", std::filesystem::path(CONTENT_MADE) / "../online/server");
  Hunt().OnMainSceneInitialize();
  game.RunUntil([&] { return tile() && tile()->Active(); }, 5);
  EXPECT_EQ(Hunt().State(), Playing);
}

TEST(ItemHuntLevelService, CountsWhatLeavesTheBoard) {
  LevelGame game({.Level = 40}, {.Goals = {{'a', 6}}, .Others = {}});
  ItemHuntMetaDao::Instance().InsertOrUpdateEntity(
      std::make_shared<ItemHuntMetaEntity>(ItemHuntMetaEntity{.Id = Id, .IsJoinedToChallenge = true}));
  Event().Arrive();
  game.Run(1);
  Hunt().OnLevelStart();
  ASSERT_TRUE(GameplayUIService::Instance().TopPanel().ItemHuntContainer());
  game.TapAll("aaa");
  game.Run(1);
  EXPECT_EQ(Hunt().GainedProgress(), 3);
}
}  // namespace
}  // namespace game
