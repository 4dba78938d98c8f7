/*
 * Checks the team battle service and its event data without a server: which state follows from
 * row, team, level and clock, how points are limited and merged with an answer, and what unusual
 * rules lead to. A BattleWorld sets team and level, lets the event arrive and then stores the
 * player's row. Points come from Win(), which collects pieces within a level and wins it.
 */
#include "events/teambattle/TeamBattleEventService.h"

#include <TeamBattle/setTeamBattleProgressResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum TeamBattleState;

// The targets add up, so the steps end at 10, 30 and 60 points. The second rank names a chest type
// that the event data does not accept, which a test below relies on.
const std::string Rules = R"({"team_rank_rewards": [
    {"chest_type": 0, "chest_rewards": [{"reward_type": 2, "amount": 500}]},
    {"chest_type": 7, "chest_rewards": [{"reward_type": 2, "amount": 300}]}],
  "user_rank_rewards": [{"reward_type": 2, "amount": 100}],
  "segments": [{"steps": [{"target": 10, "rewards": [{"reward_type": 2, "amount": 20}]},
                          {"target": 20, "rewards": [{"reward_type": 11, "amount": 1}]},
                          {"target": 30, "rewards": [{"reward_type": 2, "amount": 40}]}]}]})";
constexpr int Id = 41;

TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}
// The id counts as known only with the flag, so both are set. An id of 0 stands for a player
// without a team.
void SetTeam(int64_t id) {
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(id);
}
// A player of a team, and no server.
struct BattleWorld : ServiceWorld {
  // Without a meta no row is stored, which is the player who has not yet entered the event.
  explicit BattleWorld(std::optional<TeamBattleMetaEntity> meta, int level = 40, int team = 7,
                       const std::string& rules = Rules) {
    SetTeam(team);
    InventoryService::Instance().SetCurrentLevel(level);
    Battle().Initialize();
    LiveEvent{.Type = EventType::TeamBattle, .Data = rules}.Arrive();
    if (!meta) return;
    meta->Id = Id;
    // Lets the starting points count as known to the server. Otherwise they would themselves fall
    // under the limit for points it has not heard of.
    meta->LastSyncedProgress = std::max(meta->LastSyncedProgress, meta->UserProgress);
    TeamBattleMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<TeamBattleMetaEntity>(*meta));
  }
};
// Pieces collected in a level become points when it is won.
void Win(int pieces) {
  UserService::Instance().OnLevelStart();
  for (int i = 0; i < pieces; ++i) Battle().Collect();
  UserService::Instance().OnLevelWon(3, 0);
}

TEST(TeamBattleEventService, ItsStateFollowsFromRowsTeamLevelAndClock) {
  // foreign has played for team 9 while the world puts the player into team 7, which restrains
  // him.
  const TeamBattleMetaEntity out, in{.IsTeamJoinedToEvent = true},
      foreign{.ContributedTeamId = 9, .IsTeamJoinedToEvent = true};
  const TeamBattleMetaEntity ranked{.AreRankRewardsClaimed = true, .IsTeamJoinedToEvent = true},
      owed{.UserProgress = 12};
  const TeamBattleMetaEntity untaught{.IsWaitingForDialogTutorial = true, .IsTeamJoinedToEvent = true};
  // The edges lie side by side: level 25 is too low and 26 is enough; a team can still enter with
  // 3600 seconds left but not with 3599. After the end, a player without a team is owed something
  // only if he has points, as with the 12 of owed.
  const struct {
    std::optional<TeamBattleMetaEntity> Record;
    int Level, Team, SecondsLeft;
    TeamBattleState State;
  } cases[] = {{{}, 40, 7, 7200, WaitingForUserEventJoin},
               {{}, 40, 7, 0, NotAvailable},
               {out, 25, 7, 7200, WaitingForLevelRequirement},
               {out, 26, 0, 7200, WaitingForTeamJoin},
               {out, 26, 7, 3600, WaitingForTeamEventJoin},
               {out, 26, 7, 3599, Completed},
               {untaught, 26, 7, 60, WaitingForTutorial},
               {in, 26, 7, 60, Playing},
               {foreign, 26, 7, 60, Restrained},
               {in, 26, 7, 0, ShowResult},
               {foreign, 26, 7, 0, ShowRestrainedResult},
               {ranked, 26, 7, 0, Completed},
               {owed, 26, 0, 0, WaitingForRewardRestoration},
               {out, 26, 0, 0, Completed}};
  for (const auto& [record, level, team, secondsLeft, state] : cases) {
    BattleWorld world(record, level, team);
    // The event lasts 7200 seconds, so this leaves exactly SecondsLeft.
    world.Pass(7200 - secondsLeft);
    EXPECT_EQ(Battle().State(), state) << "level " << level << ", team " << team << ", " << secondsLeft << " s left";
  }
}

TEST(TeamBattleEventService, CountsOnlyALittleMoreThanTheServerKnows) {
  BattleWorld world(TeamBattleMetaEntity{.UserProgress = 100, .IsTeamJoinedToEvent = true});
  Win(12);
  EXPECT_EQ(Battle().UserProgress(), 112);
  Win(40);
  // 112 + 40 would be 152, but the total stays within 30 of the 100 that the server knows.
  EXPECT_EQ(Battle().UserProgress(), 130);
  world.Pass(7200);
  EXPECT_EQ(Battle().UserProgress(), 100) << "what it has not heard of in time does not count";
}

TEST(TeamBattleEventService, AnAnswerKeepsWhatThePlayerHasWonSince) {
  // The player has 20 points more than the answer below will say.
  const BattleWorld world(TeamBattleMetaEntity{.UserProgress = 140, .IsTeamJoinedToEvent = true});
  pb::SetTeamBattleProgressResponseMessage answer;
  auto& record = *answer.mutable_infometa();
  record.set_eventid(Id);
  record.set_userprogress(120);
  record.set_isteamjoined(true);
  record.set_lastclaimedmarathonstep(2);
  // Sent out of order on purpose of the check: by points team 9 leads with 90, then comes team 7
  // with 60, so the rank is 2.
  for (const auto& [team, progress] : {std::pair{8, 40}, {7, 60}, {9, 90}}) {
    auto& each = *record.add_teams();
    each.set_teamid(team);
    each.set_progress(progress);
  }
  // Sends the same record again with another status, so that a difference in the result comes from
  // the status alone.
  const auto tell = [&](int status) {
    answer.set_status(status);
    Battle().OnProgressStored(answer);
    return std::tuple(Battle().UserProgress(), Battle().TeamRank(), Battle().ClaimedSteps());
  };
  // An ordinary answer brings rank and claimed steps but leaves the higher 140 points alone.
  EXPECT_EQ(tell(0), std::tuple(140, 2, 2));
  constexpr int needSync = 4;
  EXPECT_EQ(tell(needSync), std::tuple(120, 2, 2)) << "now its own record counts";
  // Two claimed steps end at 10 + 20 = 30 points.
  EXPECT_EQ(Battle().SeenProgress(), 30) << "the bar begins at the first step that is not claimed";
}

TEST(TeamBattleEventData, ShowsNoChestThatTheGameDoesNotHave) {
  const TeamBattleEventData event(Rules);
  EXPECT_TRUE(event.IsUsable());
  // Ranks count from 1. The second has an entry with an unusable chest and the third has no entry;
  // both give -1.
  EXPECT_EQ(event.ChestOf(1), 0);
  EXPECT_EQ(event.ChestOf(2), -1);
  EXPECT_EQ(event.ChestOf(3), -1);
  EXPECT_TRUE(event.TeamRankRewards(3).empty());
}

TEST(TeamBattleEventService, IsPlayedAlsoWithoutARoad) {
  // One segment has no steps at all, the other a step with target 0, which cannot form a road
  // either.
  for (const char* segment : {"{}", R"({"steps": [{"target": 0, "rewards": [{"reward_type": 2, "amount": 20}]}]})"}) {
    // In the format string doubled braces stand for single ones, and the remaining pair takes the
    // segment.
    const BattleWorld world(TeamBattleMetaEntity{.IsTeamJoinedToEvent = true}, 40, 7,
                            fmt::format(R"({{"segments": [{}]}})", segment));
    ASSERT_EQ(Battle().State(), Playing) << segment;
    EXPECT_FALSE(Battle().Road());
    Win(12);
    EXPECT_EQ(Battle().UserProgress(), 12);
    // Without a road there is nothing to claim, and the call has to say so instead of reaching for
    // a step.
    EXPECT_FALSE(Battle().TryClaimSteps({}, {}));
  }
}
}  // namespace
}  // namespace game
