#include "events/teamchest/TeamChestEventService.h"

#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/teamchest/TeamChestBallPit.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum TeamChestState;

// Three chests of 50, 60 and 70 coins, and 300 for the best.
const std::string Chests = R"({"segments": [{"ranking_rewards": [{"reward_type": 2, "amount": 300}], "chests": [
  {"target": 20, "rewards": [{"reward_type": 2, "amount": 50}]}, {"target": 60, "rewards": [{"reward_type": 2, "amount": 60}]},
  {"target": 120, "rewards": [{"reward_type": 2, "amount": 70}]}]}]})";
constexpr int Id = 41;

TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}
LiveEvent Event(int secondsLeft = 7200) {
  return {.Type = EventType::TeamChest, .Data = Chests, .SecondsLeft = secondsLeft};
}
void SetTeam(int64_t id) {
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(id);
}
void Keep(TeamChestMetaEntity meta) {
  meta.Id = Id;
  TeamChestMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<TeamChestMetaEntity>(meta));
}
void Win(int balls) {
  UserService::Instance().OnLevelStart();
  for (int i = 0; i < balls; ++i) Chest().Collect();
  UserService::Instance().OnLevelWon(3, 0);
}

TEST(TeamChestEventService, ItsStateFollowsFromRowsTeamLevelAndClock) {
  using enum TeamChestEventState;
  constexpr auto first = WaitingForFirstContribution, playing = TeamChestEventState::Playing;
  const struct {
    int Level, Team, SecondsLeft;
    TeamChestEventState Record;
    int TeamProgress;
    TeamChestState State;
  } cases[] = {{24, 7, 7200, first, 0, WaitingForLevelRequirement},
               {24, 7, 0, first, 0, NotAvailable},
               {25, 0, 7200, first, 0, WaitingForTeamJoin},
               {25, 7, 7200, first, 0, TeamChestState::Playing},
               {25, 7, 7200, TeamChestEventState::Restrained, 0, TeamChestState::Restrained},
               {25, 7, 7200, playing, 60, TeamChestState::Playing},
               {25, 7, 7200, playing, 120, WaitingForClaim},
               {25, 7, 0, playing, 0, WaitingForClaim},
               {25, 7, 0, first, 0, TeamChestState::Playing},
               {25, 7, 0, first, 20, WaitingForClaim},
               {25, 7, 7200, Completed, 120, NotAvailable}};
  for (const auto& [level, team, secondsLeft, record, teamProgress, state] : cases) {
    ServiceWorld world;
    SetTeam(team);
    InventoryService::Instance().SetCurrentLevel(level);
    Chest().Initialize();
    Event().Arrive();
    Keep({.PlayerProgress = 3, .TeamProgress = teamProgress, .State = record});
    world.Pass(7200 - secondsLeft);
    EXPECT_EQ(Chest().State(), state) << "level " << level << ", team " << team << ", " << secondsLeft
                                      << " s left, record " << int(record) << ", " << teamProgress << " balls";
  }
}

TEST(TeamChestEventService, OnlyBallsOfWonLevelsCountAndAKilledLevelKeepsItsOwn) {
  const ServiceWorld world;
  SetTeam(7);
  InventoryService::Instance().SetCurrentLevel(40);
  Chest().Initialize();
  Event().Arrive();
  Win(3);
  EXPECT_EQ(Chest().PlayerProgress(), 3);
  EXPECT_TRUE(Chest().IsContributor());
  UserService::Instance().OnLevelStart();
  Chest().Collect();
  UserService::Instance().OnLevelLost();
  EXPECT_EQ(Chest().PlayerProgress(), 3);

  UserService::Instance().OnLevelStart();
  Chest().Collect();
  Chest().Collect();
  const std::string saved = GameplayCacheService::Instance().Serialize();
  GameplayCacheService::Instance().Reset();
  ASSERT_TRUE(GameplayCacheService::Instance().Deserialize(saved));
  UserService::Instance().OnLevelResume();
  Chest().Collect();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Chest().PlayerProgress(), 6);
  EXPECT_EQ(TeamChestMetaDao::Instance().GetMetaEntity(Id)->SyncState, SyncState::NeedSync) << "nobody has heard of it";
}

TEST(TeamChestEventService, TakesNoBallsAfterItsEnd) {
  ServiceWorld world;
  SetTeam(7);
  InventoryService::Instance().SetCurrentLevel(40);
  Chest().Initialize();
  Event().Arrive();
  UserService::Instance().OnLevelStart();
  Chest().Collect();
  world.Pass(7200);
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Chest().PlayerProgress(), 0);
  EXPECT_EQ(Chest().ItemCount(), 0) << "nor do levels hold any";
}

TEST(TeamChestEventService, AnEventThatCannotBePlayedNeverBecomesTheCurrentOne) {
  for (
      const char* chests :
      {R"([])", R"([{"target": 20, "rewards": []}])",
       R"([{"target": 20, "rewards": [{"reward_type": 2, "amount": 5}]}, {"target": 20, "rewards": [{"reward_type": 2, "amount": 5}]}])"})
    EXPECT_FALSE(TeamChestEventData(fmt::format(R"({{"segments": [{{"chests": {}}}]}})", chests)).IsUsable()) << chests;
  const TeamChestEventData event(Chests);
  EXPECT_TRUE(event.IsUsable());
  EXPECT_FALSE(event.FindSegment(1));
}

TEST(TeamChestEventService, AFaultySegmentKeepsTheEventOnlyFromItsOwnPlayers) {
  const ServiceWorld world;
  SetTeam(7);
  InventoryService::Instance().SetCurrentLevel(40);
  Chest().Initialize();
  LiveEvent event = Event();
  event.Data.insert(event.Data.rfind(']'), ", {}");
  event.Arrive();
  ASSERT_EQ(Chest().CurrentEventId(), Id);
  for (const auto& [segment, state] : {std::pair{0, TeamChestState::Playing}, {1, NotAvailable}}) {
    Keep({.Segment = segment});
    EXPECT_EQ(Chest().State(), state) << "segment " << segment;
  }
}

TEST(TeamChestBallPit, FillsWithTheTeamsProgress) {
  for (const auto& [progress, goal, balls] : {std::tuple{20, 300, 20},
                                              {168, 300, 93},
                                              {300, 300, 150},
                                              {900, 300, 150},
                                              {30, 36, 30},
                                              {36, 36, 36},
                                              {40, 20, 20}})
    EXPECT_EQ(TeamChestBallPit::BallsFor(progress, goal), balls) << progress << " of " << goal;
}
}  // namespace
}  // namespace game
