/*
 * Checks the rules of the space trip service without any screen, on a fresh world per case. A
 * world stores the player's row and lets event 41 arrive; then level starts, wins and losses,
 * point totals, passing time or server answers are fed in. The tests read back balls, streak,
 * claimed steps, state and coins. Much of it is about the order of things: a claim pays once,
 * answers may be late or wrong, and a kill or a full sync may fall in between.
 */
#include "events/spacetrip/SpaceTripEventService.h"

#include <getSpaceTripInfoResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <joinSpaceTripResponseMessage.pb.h>
#include <setSpaceTripStateResponseMessage.pb.h>

#include "backend/PriorityCommandService.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "events/spacetrip/SpaceTripCommands.h"
#include "player/DelayedRewardService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/Kills.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum SpaceTripEventState;
using enum InventoryType;

SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}

// Steps of 100, 200 and 300 points, which pay 10 coins, 5 balls and 30 coins. Balls that are left bring coins, too.
constexpr const char* TripData = R"({"segments": [{"steps": [
    {"target": 100, "rewards": [{"reward_type": 2, "amount": 10}]},
    {"target": 200, "rewards": [{"reward_type": 1002, "amount": 5}]},
    {"target": 300, "rewards": [{"reward_type": 2, "amount": 30}]}],
  "extra_ball_rewards": {
    "time_finished": [{"min_ball_count": 0, "rewards": [{"reward_type": 2, "amount": 1}]},
                      {"min_ball_count": 10, "rewards": [{"reward_type": 2, "amount": 2}]},
                      {"min_ball_count": 20, "rewards": [{"reward_type": 2, "amount": 3}]}],
    "steps_finished": [{"min_ball_count": 0, "rewards": [{"reward_type": 2, "amount": 1000}]}]}}]})";

// Overwrites the id, so the row belongs to the event that Arrive() brings, whatever the caller has
// passed.
SpaceTripMetaDao::Row Join(SpaceTripMetaEntity meta) {
  meta.Id = 41;
  const auto row = std::make_shared<SpaceTripMetaEntity>(meta);
  SpaceTripMetaDao::Instance().InsertOrUpdateEntity(row);
  return row;
}
// The order matters: the service is initialised and the level and row are set before the event
// arrives, so that the event meets a player who takes part.
struct TripWorld : ServiceWorld {
  explicit TripWorld(const SpaceTripMetaEntity& meta = {}, int level = 30) {
    Trip().Initialize();
    InventoryService::Instance().SetCurrentLevel(level);
    Join(meta);
    Arrive();
  }
  // The event lasts 100 seconds, and the tests that let time pass count on this. It is static so
  // that it also serves a world without a row.
  static void Arrive(bool isShown = true, std::string data = TripData) {
    LiveEvent{.Type = EventType::SpaceTrip, .Data = std::move(data), .SecondsLeft = 100, .IsShown = isShown}.Arrive();
  }
};
// The event id defaults to the running event; a different one makes it an answer about another
// trip.
pb::SpaceTripMetaData Info(int claimState, int progress, int balls, int64_t eventId = 41) {
  pb::SpaceTripMetaData info;
  info.set_eventid(eventId);
  info.set_claimstate(claimState);
  info.set_progress(progress);
  info.set_ballcount(balls);
  return info;
}

TEST(SpaceTrip, WonLevelsBringMoreBallsTheLongerTheStreakIs) {
  // Streak is the number of wins before this level. From 4 on the balls stay at 10.
  const struct {
    int Streak, Balls;
  } cases[] = {{0, 1}, {1, 2}, {2, 4}, {3, 6}, {4, 10}, {7, 10}};
  for (const auto& [streak, balls] : cases) {
    TripWorld world({.BallCount = 3, .WinStreak = streak});
    // The start of a level takes the streak away, and a win gives it back with one more. With a
    // streak of 2 and 3 balls, the win leads to 3 + 4 = 7 balls and a streak of 3.
    UserService::Instance().OnLevelStart();
    EXPECT_EQ(Trip().CurrentWinStreak(), 0) << "nobody saves it by closing the game";
    UserService::Instance().OnLevelWon(3, 0);
    EXPECT_EQ(Trip().CurrentBallCount(), 3 + balls);
    EXPECT_EQ(Trip().CurrentWinStreak(), streak + 1);
    UserService::Instance().OnLevelStart();
    // A level that was neither won nor lost gives the streak back when the main scene starts.
    // After a loss, as below, the same call leaves it at 0.
    Trip().OnMainSceneInitialize();
    EXPECT_EQ(Trip().CurrentWinStreak(), streak + 1) << "the server has called him home";
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelLost();
    Trip().OnMainSceneInitialize();
    EXPECT_EQ(Trip().CurrentWinStreak(), 0);
  }
}

TEST(SpaceTrip, AKilledLevelThatGoesOnAndIsWonCountsItsStreak) {
  std::string save;
  {
    TripWorld world({.WinStreak = 4});
    UserService::Instance().OnLevelStart();
    // Saved after the start of the level, when the row already says 0, so the streak of 4 has to
    // come from the cache.
    save = GameplayCacheService::Instance().Serialize();
  }
  // This row has no streak. The 10 balls and the streak of 5 can therefore come only from the save
  // that is read next.
  TripWorld world({.BallCount = 3});
  ASSERT_TRUE(GameplayCacheService::Instance().Deserialize(save));
  UserService::Instance().OnLevelResume();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Trip().CurrentBallCount(), 3 + 10);
  EXPECT_EQ(Trip().CurrentWinStreak(), 5);
}

TEST(SpaceTrip, PointsPayForEachStepOnce) {
  // Coins is what the call pays, while Balls is the count afterwards. From 99 to 300 two steps are
  // done: 10 coins, and 7 + 5 = 12 balls. From 300 to 9999 the last step pays 30, and the
  // remaining balls turn into 1000 coins, which leaves 0.
  const struct {
    int Before, After;  // total points
    int Steps, InStep, Coins, Balls;
  } cases[] = {{0, 99, 0, 99, 0, 7},     {0, 100, 1, 0, 10, 7},   {99, 300, 2, 0, 10, 12},
               {100, 250, 1, 150, 0, 7}, {0, 350, 2, 50, 10, 12}, {300, 9999, 3, 0, 30 + 1000, 0}};
  for (const auto& [before, after, steps, inStep, coins, balls] : cases) {
    // Gives the steps that belong to the points before: 99 gives 0, 100 gives 1 and 300 gives 3 -
    // 1 = 2.
    TripWorld world({.TotalProgress = before, .BallCount = 7, .LastClaimedStep = before / 100 - before / 300});
    const int owned = Coins();
    Trip().SetTotalProgressAndClaimSteps(after);
    EXPECT_EQ(Trip().LastClaimedStep(), steps) << after;
    EXPECT_EQ(Trip().CurrentRelativeProgress(), inStep) << after;
    EXPECT_EQ(Coins(), owned + coins) << after;
    EXPECT_EQ(Trip().CurrentBallCount(), balls) << after;
    Trip().SetTotalProgressAndClaimSteps(after);
    // A smaller total must neither pay nor take anything back.
    Trip().SetTotalProgressAndClaimSteps(0);
    EXPECT_EQ(Coins(), owned + coins) << "again, after " << after;
  }
}

// Whichever write the kill prevents: if the coins are there, the server will hear of the claim.
TEST(SpaceTrip, AKilledGameTellsOfWhatItHasPaid) {
  // The plus turns both lambdas into plain function pointers. Without it they would have different
  // types, and the list could not be formed.
  for (const auto claim :
       {+[] { Trip().SetTotalProgressAndClaimSteps(150); }, +[] { Trip().ClaimExtraBallReward(); }}) {
    TripWorld world({.BallCount = 9});
    const int before = Coins();
    const Kills kills(world.Folder(), claim);
    std::set<bool> seen;
    kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
      InventoryDao inventory;
      PriorityCommandMetaDao commands;
      inventory.Open(database);
      commands.Open(database);
      // Paid coins and a stored command must appear together: coins without a command would stay
      // unknown to the server, and a command without coins would report a claim that paid nothing.
      const bool isPaid = inventory.GetInventoryLongAmount(Coin) > before;
      EXPECT_EQ(!commands.GetAllEntries().empty(), isPaid);
      seen.insert(isPaid);
    });
    // Both outcomes must have occurred. Otherwise a claim that never pays would pass the
    // comparison above.
    EXPECT_EQ(seen.size(), 2u);
  }
}

TEST(SpaceTrip, ItsStateFollowsFromWhatIsStored) {
  // Level 29 is the first that may play. After exactly 100 seconds the event still runs, at 101 it
  // is over. 600 points are all three steps, and 600 / 200 marks all three as claimed.
  const struct {
    int Level, Progress, Balls, Passed;  // seconds
    SpaceTripEventState State;
  } cases[] = {{28, 0, 9, 0, WaitingForLevelRequirement},
               {29, 0, 9, 0, Playing},
               {29, 0, 0, 100, Playing},
               {29, 0, 9, 101, FinishedWithExtraBall},
               {29, 0, 0, 101, ShowingFinished},
               {29, 600, 9, 0, FinishedWithExtraBall},
               {29, 600, 0, 0, Completed}};
  for (const auto& [level, progress, balls, passed, state] : cases) {
    TripWorld world({.TotalProgress = progress, .BallCount = balls, .LastClaimedStep = progress / 200}, level);
    world.Pass(passed);
    EXPECT_EQ(int(Trip().GetState()), int(state)) << level << ' ' << progress << ' ' << balls << ' ' << passed;
  }
}

TEST(SpaceTrip, BallsThatAreLeftAreWorthSomething) {
  // An entry needs more balls than its min_ball_count: 10 balls still bring 1 coin, 11 bring 2 and
  // 21 bring 3. Without a ball there is nothing to claim.
  const struct {
    int Balls, Coins;
  } cases[] = {{0, 0}, {1, 1}, {10, 1}, {11, 2}, {21, 3}};
  for (const auto& [balls, coins] : cases) {
    TripWorld world({.BallCount = balls});
    world.Pass(500);
    Trip().OnMainSceneInitialize();
    EXPECT_EQ(Trip().GetState() == FinishedWithExtraBall, balls > 0) << "a last chance, also after a restart";
    const int owned = Coins();
    Trip().ClaimExtraBallReward();
    // The second claim finds no balls left and must not pay again.
    Trip().ClaimExtraBallReward();
    EXPECT_EQ(Coins(), owned + coins) << balls;
    if (balls > 0) EXPECT_EQ(int(Trip().GetState()), int(ShowingFinished));
    // One more level, even a lost one, ends the time in which the finished trip is shown.
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelLost();
    EXPECT_NE(int(Trip().GetState()), int(ShowingFinished)) << "only until the next level";
  }
}

// A full sync may pay for the last ball, and then opens home anew, so that nobody sees the ball land.
TEST(SpaceTrip, NoCounterWaitsForBallsThatHaveTurnedUnseen) {
  TripWorld world({.BallCount = 5});
  // Completes the trip at once. The 1000 for the balls are held back from the counter until
  // somebody has seen them, unlike the coins of the steps.
  Trip().SetTotalProgressAndClaimSteps(600);
  const auto delayed = [] { return DelayedRewardService::Instance().GetDelayedRewardAmount(Coin); };
  EXPECT_EQ(delayed(), 1000);
  // Opening the main scene drops the hold, since no animation will come to release it.
  Trip().OnMainSceneInitialize();
  EXPECT_EQ(delayed(), 0);
}

TEST(SpaceTrip, NoAnswerTakesBackOrPaysTwice) {
  TripWorld world({.BallCount = 9});
  Trip().SetTotalProgressAndClaimSteps(150);
  // Taken after the first step has paid its 10 coins, so any later difference would be a second
  // payment.
  const int owned = Coins();
  // Answers from before the server has heard of this.
  for (const bool isFullSync : {false, true}) Trip().OnInfoReceived(Info(0, 0, 10), isFullSync, 0);
  Trip().OnJoined(Info(0, 0, 10), true, true);
  // Belongs to event 40, so its 500 balls must not reach the running trip.
  Trip().OnInfoReceived(Info(0, 0, 500, 40), true, 1);
  EXPECT_EQ(Trip().LastClaimedStep(), 1);
  EXPECT_EQ(Trip().CurrentBallCount(), 9);
  // 160 points are still within the second step. This would pay 10 coins again if one of the
  // answers had undone the claim.
  Trip().SetTotalProgressAndClaimSteps(160);
  EXPECT_EQ(Coins(), owned);
}

// Until the server has answered, another phone may have been faster.
TEST(SpaceTrip, TheLastBallAlsoPaysWhenItLandsDuringAFullSync) {
  TripWorld world({.BallCount = 1});
  // The ball is spent by the shot, before it lands, so the count is already 0 when the points come
  // in.
  Trip().SetBallCount(0);
  auto& stored = PriorityCommandService::Instance();
  stored.OnFullSyncSent();
  const int owned = Coins();
  // The points reach the first step, but payment waits while the full sync is under way.
  Trip().SetTotalProgressAndClaimSteps(100);
  EXPECT_EQ(Coins(), owned);
  // The sync has to be marked as ended before the service is told, as the service pays only
  // outside a full sync.
  stored.OnFullSyncEnded(false);
  Trip().OnFullSync();
  EXPECT_EQ(Coins(), owned + 10);
}

// Steps count as paid for ever, so a damaged number would end the trip.
TEST(SpaceTrip, NobodyHasClaimedStepsThatThereAreNot) {
  TripWorld world;
  // The three steps end at a claim state of 6, as the last answer shows. 8 and 20 million lie
  // beyond that, and both leave the claim at 0 instead of being cut to the last step.
  Trip().OnInfoReceived(Info(8, 0, 5), false, 0);
  Trip().OnInfoReceived(Info(20'000'000, 0, 5), true, 0);
  EXPECT_EQ(Trip().LastClaimedStep(), 0);
  Trip().OnInfoReceived(Info(6, 600, 5), false, 0);
  EXPECT_EQ(Trip().LastClaimedStep(), 3);
}

TEST(SpaceTrip, ARefusedStateClosesTheBoardHoweverTheServerMendsIt) {
  for (const bool isFullSync : {false, true}) {
    TripWorld world({.BallCount = 9});
    int closed = 0;
    const auto synced = Trip().OnSyncedInfoReceived.Subscribe({&world.Root(), [&] { ++closed; }});
    Trip().OnStateRefused();
    // The first answer after the refusal closes the board; the second finds nothing left to mend
    // and must not close it again.
    for (int i = 0; i < 2; ++i) Trip().OnInfoReceived(Info(0, 0, 4), isFullSync, 0);
    EXPECT_EQ(closed, 1);
    // After a refusal the server's count wins, even though it is lower than the 9 stored here.
    EXPECT_EQ(Trip().CurrentBallCount(), 4);
  }
}

// If the board closed, a ball that is flying would bring nothing.
TEST(SpaceTrip, AServerThatIsBehindLeavesTheBoardOpen) {
  TripWorld world({.BallCount = 120});
  Trip().SetTotalProgressAndClaimSteps(150);
  int closed = 0;
  const auto synced = Trip().OnSyncedInfoReceived.Subscribe({&world.Root(), [&] { ++closed; }});
  Trip().OnStateRefused();
  // The answer knows the claimed step but just 100 of the 150 points, so it is merely late. The
  // higher total stays, and the board is not told to close.
  Trip().OnInfoReceived(Info(2, 100, 120), false, 1);
  EXPECT_EQ(closed, 0);
  EXPECT_EQ(Trip().CurrentTotalProgress(), 150);
}

TEST(SpaceTrip, AnAnswerDuringALostLevelSavesNoStreak) {
  TripWorld world({.WinStreak = 3});
  UserService::Instance().OnLevelStart();
  pb::SpaceTripMetaData info = Info(0, 0, 0);
  info.set_levelwinstreak(3);
  // Comes while the streak is laid aside for the running level. Taking over its 3 would save the
  // streak from the loss that follows.
  Trip().OnInfoReceived(info, false, 0);
  UserService::Instance().OnLevelLost();
  EXPECT_EQ(Trip().CurrentWinStreak(), 0);
}

TEST(SpaceTrip, SurvivesWhateverTheServerSays) {
  for (const std::string data :
       {"", "null", "[]", R"({"segments": []})", R"({"segments": [{"steps": []}]})",
        R"({"segments": [{"steps": [{"target": 0, "rewards": []}]}]})", R"({"segments": [7, {"steps": "a"}]})"}) {
    // A bare world, because TripWorld would already have brought usable data.
    ServiceWorld world;
    world.IgnoreErrors();
    Trip().Initialize();
    TripWorld::Arrive(true, data);
    EXPECT_EQ(int(Trip().GetState()), int(NotAvailable)) << data;
  }
  TripWorld world({.BallCount = 5});
  const int owned = Coins();
  auto& chance = Random::Instance();
  for (int i = 0; i < 400; ++i) {
    const auto number = [&] {
      // Values at and around the limits of int, so that sums, products and indices made from them
      // would overflow if taken as they are. Int must leave out its upper bound, as the list has
      // the indices 0 to 7.
      static constexpr int odd[] = {0, 1, -1, 2, 7, INT_MAX, INT_MIN, 1 << 30};
      return odd[chance.Int(0, 8)];
    };
    // Every fifth answer carries a random event id, the others belong to the running trip and so
    // get further into the service.
    pb::SpaceTripMetaData info = Info(number(), number(), number(), i % 5 ? 41 : number());
    info.set_segment(number());
    info.set_levelwinstreak(number());
    Trip().OnInfoReceived(info, i % 7 == 0, i % 3 ? 0 : i);
    Trip().OnStateStored(number(), number());
    EXPECT_GE(Trip().CurrentBallCount(), 0);
    EXPECT_GE(Trip().CurrentRelativeProgress(), 0);
    // The results do not matter here; the calls must merely get through with whatever has been
    // stored, also for steps that do not exist.
    Trip().GetState();
    Trip().GetStepReward(number());
  }
  EXPECT_EQ(Coins(), owned) << "no answer grants anything";
}
}  // namespace
}  // namespace game
