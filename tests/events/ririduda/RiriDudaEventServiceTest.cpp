#include "events/ririduda/RiriDudaEventService.h"

#include <gmock/gmock.h>
#include <ririDudaInfoMeta.pb.h>

#include <random>

#include "backend/GameBackendService.h"
#include "database/dao/events/OpponentDaos.h"
#include "engine/desk/DeskDevice.h"
#include "events/ririduda/RiriDudaCommands.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
using enum RiriDudaEventState;
using testing::ElementsAre;

constexpr const char* Data = R"({"stage_data": [
  {"duration_mins": 10, "reward": {"chest_rewards": [{"reward_type": 2, "amount": 10}]}},
  {"duration_mins": 20, "reward": {"chest_rewards": [{"reward_type": 2, "amount": 200}]}}],
  "first_enter_unlimited_life_reward_amount": 900})";

// There is no server: the tests call the service as its answers would.
struct AStarRace : testing::Test {
  AStarRace() {
    Race().Initialize();
    InventoryService::Instance().SetCurrentLevel(40);
    LiveEvent{.Type = EventType::RiriDuda, .Data = Data}.Arrive();
    Coins = InventoryService::Instance().Coins();
  }
  static RiriDudaEventService& Race() { return RiriDudaEventService::Instance(); }
  static pb::RiriDudaInfoMeta Finished(int tries = 0, int wins = 0) {
    pb::RiriDudaInfoMeta info;
    info.set_eventid(41);
    info.set_trycount(tries);
    info.set_wincount(wins);
    info.set_stage(std::min(wins, 1));
    info.set_isstagefinished(true);
    return info;
  }
  // A stage of ten minutes begins. One opponent gets 3 stars after a minute, and 2 more after five.
  static pb::RiriDudaInfoMeta Running(int tries = 1) {
    auto info = Finished(tries);
    info.set_isstagefinished(false);
    info.set_stagestarttime(TimeService::Instance().CurrentTimeInSeconds());
    info.set_stageendtime(info.stagestarttime() + 600);
    auto& opponent = *info.mutable_opponents()->add_opponents();
    opponent.set_id(7);
    for (const int seconds : {60, 240}) opponent.add_intervals(seconds);
    for (const int stars : {3, 2}) opponent.add_scores(stars);
    return info;
  }
  static void Win(int stars) {
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelWon(stars, 0);
  }
  int Gained() const { return InventoryService::Instance().Coins() - Coins; }

  ServiceWorld World;
  int Coins = 0;
};

TEST_F(AStarRace, GoesFromStageToStage) {
  EXPECT_EQ(Race().GetState(), WaitingForJoin);
  auto joined = Finished();
  joined.set_iswaitingfortutorial(true);
  Race().OnMetaReceived(joined, {.To = RiriDudaReply::Join, .Is = RiriDudaReply::SyncAll});
  EXPECT_EQ(Race().GetState(), WaitingForTutorial);
  Race().SetTutorialAsShown();
  EXPECT_EQ(Race().GetState(), WaitingForStart);
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  EXPECT_EQ(Race().GetState(), PlayingStage);
  EXPECT_EQ(Race().CurrentRank(), 1);

  World.Pass(60);
  EXPECT_EQ(Race().CurrentRank(), 2);
  Win(3);
  EXPECT_EQ(Race().CurrentRank(), 1) << "ties go to the player";
  World.Pass(240);
  EXPECT_EQ(Race().CurrentRank(), 2);
  Win(2);
  World.Pass(299);
  EXPECT_EQ(Race().GetState(), PlayingStage);
  World.Pass(1);
  EXPECT_EQ(Race().GetState(), StageWon);
  Win(3);
  EXPECT_EQ(Race().CurrentMeta()->Progress, 5) << "too late";

  Race().TryFinishStage(true);
  EXPECT_EQ(Gained(), 0) << "the server has to agree";
  Race().OnMetaReceived(Finished(1, 1), {.To = RiriDudaReply::Result});
  EXPECT_EQ(Gained(), 10);
  EXPECT_EQ(Race().GetState(), WaitingForStart);
  EXPECT_EQ(Race().CurrentStage(), 1);
  World.Pass(7200 - 600 - 1200);
  EXPECT_EQ(Race().GetState(), RiriDudaEventState::Finished) << "no time for another stage";
}

TEST_F(AStarRace, IsNotWonForWantOfOpponents) {
  auto alone = Running();
  alone.clear_opponents();
  Race().OnMetaReceived(alone, {.To = RiriDudaReply::StageJoin});
  World.Pass(600);
  EXPECT_EQ(Race().GetState(), StageLost);
}

TEST_F(AStarRace, PaysEachChestOnceWhateverBecomesOfTheAnswer) {
  const RiriDudaReply result{.To = RiriDudaReply::Result};
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  Race().OnMetaReceived(Finished(1, 1), {});
  EXPECT_EQ(Gained(), 0) << "another device has claimed it";

  Race().OnMetaReceived(Running(2), {.To = RiriDudaReply::StageJoin});
  Win(3);
  Win(3);
  World.Pass(600);
  ASSERT_EQ(Race().GetState(), StageWon);
  Race().TryFinishStage(true);
  Race().TryFinishStage(true);
  auto other = Finished(2, 1);
  other.set_eventid(40);
  World.ExpectError("Current event id is not matching with meta!");
  Race().OnMetaReceived(other, result);
  EXPECT_EQ(Gained(), 0);
  // The answer got lost, and the server says later that it knows better.
  Race().OnClaimEnded(41, 1);
  Race().OnMetaReceived(Finished(2, 1), {.Is = RiriDudaReply::SyncAll});
  EXPECT_EQ(Gained(), 10);
  Race().OnMetaReceived(Finished(2, 1), result);
  EXPECT_EQ(Gained(), 10);
}

TEST_F(AStarRace, LeavesTheChestToTheDeviceThatWasFaster) {
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  Win(3);
  Win(3);
  World.Pass(600);
  Race().TryFinishStage(true);
  Race().OnMetaReceived(Finished(1, 1), {.To = RiriDudaReply::Result, .Is = RiriDudaReply::SyncAll});
  EXPECT_EQ(Gained(), 0);
}

TEST_F(AStarRace, GivesFreeLivesForTheFirstRaceAlsoWhenTheAnswerComesLate) {
  const auto lives = [] { return InventoryService::Instance().GetItemLongAmount(InventoryType::UnlimitedLife); };
  Race().OnMetaReceived(Finished(), {.To = RiriDudaReply::Join});
  const int64_t before = lives();
  Race().SendJoinStage();
  EXPECT_EQ(lives(), before);
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  const int64_t after = lives();
  EXPECT_GE(after, ServiceWorld::Start + 900);
  EXPECT_EQ(Race().TakeFirstEnterGift(), (RewardData{InventoryType::UnlimitedLife, 900}));
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  EXPECT_EQ(lives(), after);
}

TEST_F(AStarRace, KeepsTheStarsThatTheServerHasNotHeardOf) {
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  Win(3);
  auto info = Running();
  info.set_progress(1);
  Race().OnMetaReceived(info, {});
  EXPECT_EQ(Race().CurrentMeta()->Progress, 3);
  Race().OnMetaReceived(info, {.Is = RiriDudaReply::SyncAll});
  EXPECT_EQ(Race().CurrentMeta()->Progress, 1);
}

TEST_F(AStarRace, ShowsTheBestFourAndAlwaysThePlayer) {
  auto info = Running();
  for (int id = 1; id <= 6; ++id) {
    auto& opponent = *info.mutable_opponents()->add_opponents();
    opponent.set_id(id);
    opponent.set_nickname(std::string(300, 'B'));
    opponent.add_intervals(0);
    opponent.add_scores(id);
  }
  Race().OnMetaReceived(info, {.To = RiriDudaReply::StageJoin});
  std::vector<std::string> shown;
  const auto standings = Race().Standings();
  for (const RaceMember& member : standings)
    shown.push_back(fmt::format("{}: {}{}", member.Rank, member.IsPlayer ? "player " : "", member.Score));
  EXPECT_THAT(shown, ElementsAre("1: 6", "2: 5", "3: 4", "4: 3", "7: player 0"));
  EXPECT_EQ(standings[0].Nickname, std::string(15, 'B')) << "more would leave the list";

  // The same answer of the server makes the same opponents again.
  RiriDudaOpponentDao::Instance().ClearCache();
  Race().OnMainSceneInitialize();
  const auto again = Race().Standings();
  for (size_t i = 0; i < standings.size(); ++i) EXPECT_EQ(again[i].Profile, standings[i].Profile);
}

TEST_F(AStarRace, SurvivesAnythingThatTheServerSays) {
  std::mt19937 random(1);
  const auto number = [&] {
    static constexpr int64_t extremes[] = {0,       1,       -1,        2,         41,
                                           INT_MAX, INT_MIN, INT64_MAX, INT64_MIN, ServiceWorld::Start};
    return extremes[random() % std::size(extremes)];
  };
  World.IgnoreErrors();
  for (int i = 0; i < 3000; ++i) {
    pb::RiriDudaInfoMeta info;
    info.set_eventid(random() % 4 ? 41 : number());
    info.set_trycount(int(number()));
    info.set_wincount(int(number()));
    info.set_stage(int(number()));
    info.set_progress(int(number()));
    info.set_stagestarttime(number());
    info.set_stageendtime(number());
    info.set_isstagefinished(random() % 2);
    info.set_iswaitingfortutorial(random() % 2);
    for (auto count = random() % 4; count > 0; --count) {
      auto& opponent = *info.mutable_opponents()->add_opponents();
      opponent.set_id(int(number()));
      for (auto steps = random() % 3; steps > 0; --steps) opponent.add_intervals(int(number()));
      for (auto steps = random() % 3; steps > 0; --steps) opponent.add_scores(int(number()));
    }
    Race().OnMetaReceived(info, {.To = RiriDudaReply::Question(random() % 4),
                                 .Is = RiriDudaReply::Change(random() % 3),
                                 .SyncId = int(number())});
    Race().GetState();
    Race().Standings();
    Race().StageRemainingTime();
  }
  EXPECT_EQ(Gained(), 0);
}

TEST_F(AStarRace, MakesRoomForTheNextEvent) {
  Race().OnMetaReceived(Running(), {.To = RiriDudaReply::StageJoin});
  const auto arrive = [](int id) { LiveEvent{.Type = EventType::RiriDuda, .Data = Data, .Id = id}.Arrive(); };
  arrive(42);
  EXPECT_EQ(Race().CurrentEventId(), 41) << "the race goes on";
  World.Pass(7200);
  arrive(43);
  EXPECT_EQ(Race().CurrentEventId(), 41) << "its result is still to be seen";
  Race().OnNotJoined(41);
  EXPECT_EQ(Race().CurrentEventId(), 43) << "the server has forgotten it";
}

TEST_F(AStarRace, MakesRoomForTheNextEventAlsoWhereNobodyHasSeenIt) {
  Race().OnMetaReceived(Finished(), {.To = RiriDudaReply::Join});
  Race().SetEventIndicatorState(IndicatorState::NotShown);
  World.Pass(7200);
  LiveEvent{.Type = EventType::RiriDuda, .Data = Data, .Id = 42, .IsShown = false}.Arrive();
  EXPECT_EQ(Race().CurrentEventId(), 42);
}

// What could not be sent goes out as soon as the game starts, before most services are there.
TEST(AStageOfTheStarRace, BeginsWithTheNextStartIfItCouldNotBeSent) {
  GameServer server;
  const FreshFolder data;
  {
    HeadlessGame game({.Level = 40, .Data = data, .Files = server.Settings()});
    game.Run(1);
    DeskDevice::Instance().SetNetwork(Reachability::None);
    GameBackendService::Instance().Send(std::make_shared<JoinRiriDudaStageCommand>(41, 1, 0, 40, 1000, 1600));
    game.Run(1);
  }
  HeadlessGame game({.Data = data, .Files = server.Settings()});
  game.Run(1);
  const auto said = server.Said<pb::JoinRiriDudaStageMessage>(pb::JOIN_STAR_RACE_STAGE_MSG);
  EXPECT_GT(said.stagestarttime(), 1000);
  EXPECT_EQ(said.stageendtime() - said.stagestarttime(), 600);
}
}  // namespace
}  // namespace game
