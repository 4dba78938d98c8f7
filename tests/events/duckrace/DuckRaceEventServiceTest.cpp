#include "events/duckrace/DuckRaceEventService.h"

#include <duckRaceInfoMeta.pb.h>
#include <gmock/gmock.h>

#include <random>

#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/FakeServer.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum DuckRaceServiceState;
using testing::ElementsAre;

constexpr const char* Data = R"({"max_possible_step": 10, "stages": [
  {"level_count": 2, "rewards": [{"reward_type": 2, "amount": 10}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 200}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 3000}]},
  {"level_count": 4, "rewards": [{"reward_type": 2, "amount": 40000}]}]})";

// There is no server: the tests call the service as its answers would.
struct ADuckRace : testing::Test {
  ADuckRace() {
    Race().Initialize();
    InventoryService::Instance().SetCurrentLevel(40);
    LiveEvent{.Type = EventType::DuckRace, .Data = Data}.Arrive();
    Coins = InventoryService::Instance().Coins();
  }
  static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
  static pb::DuckRaceInfoMeta Waiting(int tries = 0, int wins = 0) {
    pb::DuckRaceInfoMeta info;
    info.set_eventid(41);
    info.set_trycount(tries);
    info.set_wincount(wins);
    info.set_stage(std::min(wins, 2));
    return info;
  }
  // Otto wins his levels after one minute and after five, the other one takes longer.
  static pb::DuckRaceInfoMeta Running(int tries = 1, int wins = 0) {
    auto info = Waiting(tries, wins);
    info.set_state(1);
    info.set_startlevel(40);
    info.set_starttime(int(TimeService::Instance().CurrentTimeInSeconds()));
    info.set_endtime(info.starttime() + 7000);
    for (const int first : {60, 100}) {
      auto& opponent = *info.mutable_opponents()->add_opponents();
      opponent.set_id(first);
      opponent.set_nickname(first == 60 ? "Otto" : "");
      for (const int seconds : {first, 240, 240}) opponent.add_interval(seconds);
    }
    return info;
  }
  static void Win() {
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelWon(3, 0);
  }
  int Gained() const { return InventoryService::Instance().Coins() - Coins; }

  ServiceWorld World;
  int Coins = 0;
};

TEST_F(ADuckRace, WaitsForWhateverItNeeds) {
  EXPECT_EQ(Race().GetState(), WaitingForMeta);
  Race().OnInfoMetaReceived(Waiting());
  EXPECT_EQ(Race().GetState(), WaitingForJoin);
  InventoryService::Instance().SetCurrentLevel(30);
  EXPECT_EQ(Race().GetState(), WaitingForLevelRequirement);
  InventoryService::Instance().SetCurrentLevel(31);
  World.Pass(3600);
  EXPECT_EQ(Race().GetState(), WaitingForJoin);
  World.Pass(1);
  EXPECT_EQ(Race().GetState(), NotAvailable) << "there is less than an hour left";
  EXPECT_FALSE(Race().IsEventShownAndLaterThan(0)) << "no mission may ask for it";
  Race().OnInfoMetaReceived(Running());
  EXPECT_EQ(Race().GetState(), Playing) << "but who races goes on";
  EXPECT_TRUE(Race().IsEventShownAndLaterThan(0));
  World.Pass(3599);
  EXPECT_NE(Race().GetState(), Playing);
}

TEST_F(ADuckRace, IsWonByWhoeverIsDeepEnoughFirst) {
  Race().OnInfoMetaReceived(Running());
  World.Pass(60);
  EXPECT_EQ(Race().CurrentRank(), 2);
  Win();
  EXPECT_EQ(Race().CurrentRank(), 1) << "ties go to the player";
  World.Pass(239);
  EXPECT_EQ(Race().GetState(), Playing);
  World.Pass(1);
  EXPECT_EQ(Race().GetState(), WaitingForClaim);
  EXPECT_EQ(Race().Opponents().Winner(*Race().CurrentMeta())->Nickname, "Otto");
  Win();
  EXPECT_EQ(Race().CurrentMeta()->Progress, 1) << "too late";
  World.Pass(100);
  std::vector<std::string> shown;
  for (const RaceMember& member : Race().Opponents().Standings(*Race().CurrentMeta()))
    shown.push_back(fmt::format("{} {}", member.IsPlayer ? "player" : member.Nickname, member.Score));
  EXPECT_THAT(shown, ElementsAre("Otto 2", "player 1", "Amy 1")) << "everybody stops with the winner";

  Race().OnInfoMetaReceived(Running(2));
  Win();
  Win();
  EXPECT_TRUE(Race().DidPlayerWin());
  World.Pass(1000);
  EXPECT_EQ(Race().Opponents().Winner(*Race().CurrentMeta()), nullptr);
}

TEST_F(ADuckRace, KeepsTheLevelsThatTheServerHasNotHeardOf) {
  const auto running = Running();
  Race().OnInfoMetaReceived(running);
  Win();
  Race().OnInfoMetaReceived(running);
  EXPECT_EQ(Race().CurrentMeta()->Progress, 1);
  auto other = Running(7);
  other.set_eventid(40);
  Race().OnInfoMetaReceived(other);
  EXPECT_EQ(Race().CurrentMeta()->TryCount, 1) << "a late word about another event";
  other = Running(2);
  other.clear_eventid();  // the server need not repeat it
  Race().OnInfoMetaReceived(other);
  EXPECT_EQ(Race().CurrentMeta()->Progress, 0) << "on another device he has begun anew";
}

TEST_F(ADuckRace, SurvivesAnythingThatTheServerSays) {
  std::mt19937 random(1);
  const auto number = [&] {
    static constexpr int extremes[] = {0, 1, -1, 2, 3, 41, INT_MAX, INT_MIN, int(ServiceWorld::Start)};
    return extremes[random() % std::size(extremes)];
  };
  World.IgnoreErrors();
  for (int i = 0; i < 3000; ++i) {
    pb::DuckRaceInfoMeta info;
    info.set_eventid(random() % 4 ? 41 : number());
    info.set_trycount(number());
    info.set_wincount(number());
    info.set_stage(number());
    info.set_state(number());
    info.set_progress(number());
    info.set_startlevel(number());
    info.set_starttime(number());
    info.set_endtime(number());
    info.set_maxstep(number());
    for (auto count = random() % 7; count > 0; --count) {
      auto& opponent = *info.mutable_opponents()->add_opponents();
      opponent.set_id(number());
      for (auto steps = random() % 4; steps > 0; --steps) opponent.add_interval(number());
    }
    Race().OnInfoMetaReceived(info);
    Race().GetState();
    Race().CurrentRank();
    if (i % 50 == 0) Win();
    if (i % 100 == 0) Race().OnMainSceneInitialize();
  }
  EXPECT_EQ(Gained(), 0);
}

TEST(DiviVoriEventData, HasStagesOfItsOwnWhereTheServerNamesNone) {
  for (const char* text : {"{}", R"({"stages": []})", R"({"stages": 7})"}) {
    const DiviVoriEventData data(text);
    EXPECT_TRUE(data.IsUsable());
    EXPECT_EQ(data.LevelCount(1), 7);
    EXPECT_EQ(data.Rewards(9).front().Amount, 100);
  }
  EXPECT_FALSE(DiviVoriEventData(R"({"stages": [{"level_count": 0}]})").IsUsable()) << "it would win itself";
}
}  // namespace
}  // namespace game
