/*
 * Checks the rules of the mission center without a screen: who may play, what counts as progress,
 * and what is paid. CenterWorld prepares the service, Join() delivers the event and the server's
 * consent, and Win() adds progress. From there a stage goes through ClaimMission() for each of its
 * missions and then ClaimChest(), which pays, while ClaimAll() does whatever is left of both.
 * Further tests kill the game between two writes, turn the clock, or send random answers, and
 * compare the coins with the chests that were claimed.
 */
#include "events/missioncenter/MissionCenterEventService.h"

#include <gmock/gmock.h>

#include "database/dao/InventoryDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Random.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/missioncenter/MissionCenterCommands.h"
#include "gameplay/GameplayActionService.h"
#include "player/InventoryService.h"
#include "system/ApplicationActionService.h"
#include "tests/support/Kills.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum MissionCenterEventState;
using enum MissionType;

// Each chest pays ten times its number in coins.
std::string CenterData(const std::string& missions) {
  // The five chests together hold 10 + 20 + 30 + 40 + 50 = 150 coins, the most that a player can
  // get from this event.
  std::string chests;
  for (int i = 1; i <= 5; ++i)
    chests += fmt::format(R"({}[{{"reward_type": 2, "amount": {}}}])", i > 1 ? ", " : "", 10 * i);
  // The missions are inserted as they are, which lets a test pass broken ones too.
  return fmt::format(R"({{"event_key": "a", "segments": [{{"missions": [{}], "chest_rewards": [{}]}}]}})", missions,
                     chests);
}
// The goals are running totals, one for each of the five stages, and have to rise.
std::string Mission(int type, const char* goals) {
  return fmt::format(R"({{"mission_type": {}, "stage_requirements": {}}})", type, goals);
}
// Stage n needs n wins and 3 * n stars, so one win with three stars completes exactly one stage of
// both missions.
const std::string Missions = Mission(8, "[1, 2, 3, 4, 5]") + ", " + Mission(10, "[3, 6, 9, 12, 15]");
// A Pass(200) takes the clock well beyond these 100 seconds.
LiveEvent CenterEvent(const std::string& missions = Missions) {
  return {.Type = EventType::MissionCenter, .Data = CenterData(missions), .SecondsLeft = 100};
}
MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
// The server's answer for a player whose first mission center is behind him. It names no missions
// and thus no progress.
pb::MissionCenterInfoMeta Info() {
  pb::MissionCenterInfoMeta info;
  info.set_eventid(41);
  info.set_isfirsteventconsumed(true);
  return info;
}
int Coins() {
  return InventoryService::Instance().Coins();
}
int ProgressOf(MissionType type) {
  // A mission that the event does not have gives -1, so it cannot be mistaken for one without
  // progress.
  for (const MissionEntry& each : Center().Stages().Missions)
    if (each.Type == type) return each.Progress;
  return -1;
}

struct CenterWorld : ServiceWorld {
  // 42 is the lowest level that may play: the cases below show that 41 is blocked.
  explicit CenterWorld(int level = 42) {
    Center().Initialize();
    InventoryService::Instance().SetCurrentLevel(level);
  }
  // Arrival alone does not start the event. It is played only when OnJoined() has brought the
  // server's answer.
  void Join(const std::string& missions = Missions) {
    CenterEvent(missions).Arrive();
    const auto info = Info();
    Center().OnJoined(&info, 1);
  }
  // Adds the progress directly, without a real level, which also works after the event's time is
  // over.
  void Win(int count, int stars = 3) {
    for (int i = 0; i < count; ++i) {
      Center().AddProgress(WinLevels, 1, 0);
      Center().AddProgress(CollectStars, stars, 0);
    }
  }
};

TEST(MissionCenter, WhoJoinsPlaysUnlessSomethingIsMissing) {
  const struct {
    const char* Why;
    int Level;
    bool IsFirst, HadNone;
    std::string Missions;
    MissionCenterEventState State;
  } cases[] = {
      {"all is there", 42, false, false, Missions, Playing},
      {"too early", 41, false, false, Missions, Blocked},
      {"in the middle of his first one", 42, true, false, Missions, Blocked},
      {"his first one from its beginning", 42, true, true, Missions, Playing},
      {"a mission of tomorrow", 42, false, false, Mission(15, "[1, 2, 3, 4, 5]"), Blocked},
      {"needs the jetpack ride", 42, false, false, Mission(7, "[1, 2, 3, 4, 5]"), WaitingForMissionDependencies}};
  for (const auto& [why, level, isFirst, hadNone, missions, state] : cases) {
    CenterWorld world(level);
    // Tells whether the player had no mission center running when this one came. It matters only
    // for his first one.
    UserPropertiesDao::Instance().IsSafeToInitializeFirstMissionCenter.Set(hadNone);
    LiveEvent event = CenterEvent(missions);
    // An event that is not shown yet passes through NotShown and WaitingForJoin before the answer
    // decides its final state.
    event.IsShown = false;
    event.Arrive();
    EXPECT_EQ(int(Center().GetState()), int(NotShown)) << why;
    Center().TryChangeCurrentEventIndicatorStateToShown();
    EXPECT_EQ(int(Center().GetState()), int(WaitingForJoin)) << why;
    auto info = Info();
    info.set_isfirsteventconsumed(!isFirst);
    Center().OnJoined(&info, 1);
    EXPECT_EQ(int(Center().GetState()), int(state)) << why;
    // The event's 100 seconds are over. One that was played waits for the player to claim, while
    // the blocked and the waiting ones simply finish.
    world.Pass(200);
    EXPECT_EQ(int(Center().GetState()), int(state == Playing ? WaitingForClaim : Finished)) << why;
  }
}

// In its last hour nobody joins a helmet rush any more.
TEST(MissionCenter, AMissionWaitsUntilItsEventCanBePlayed) {
  // The rows lie on both sides of two limits: an age between 1700 and 1900 seconds, and a
  // remaining time between 3500 and 7200. A player who has joined is exempt from both.
  const struct {
    int Age, SecondsLeft;  // of the helmet rush
    bool HasJoined;
    MissionCenterEventState State;
  } cases[] = {{0, 7200, false, Playing},
               {1700, 7200, false, Playing},
               {1900, 7200, false, WaitingForMissionDependencies},
               {0, 3500, false, WaitingForMissionDependencies},
               {1900, 3500, true, Playing}};
  for (const auto& [age, secondsLeft, hasJoined, state] : cases) {
    CenterWorld world;
    HelmetRushEventService::Instance().Initialize();
    // The age is added here and passes below, so that exactly secondsLeft remain. With 1900 and
    // 3500 the event arrives with 5400 seconds.
    LiveEvent{
        .Type = EventType::HelmetRush,
        .Data = R"({"segments": [{"steps": []}], "rank_rewards": [{"rewards": [{"reward_type": 2, "amount": 5}]}]})",
        .SecondsLeft = secondsLeft + age}
        .Arrive();
    // The record has to carry id 41, that of the helmet rush above, to count as joined to it.
    if (hasJoined)
      HelmetRushMetaDao::Instance().InsertEntity(std::make_shared<HelmetRushMetaEntity>(
          HelmetRushMetaEntity{.Id = 41, .HelmetProgress = 1, .IsJoinedToChallenge = true, .LastSyncedProgress = 1}));
    // The helmet rush must have its age before the player joins, since joining decides whether the
    // mission can be played.
    world.Pass(age);
    world.Join(Mission(1, "[1, 2, 3, 4, 5]"));
    EXPECT_EQ(int(Center().GetState()), int(state)) << age << " s old, " << secondsLeft << " s left, " << hasJoined;
  }
}

TEST(MissionCenter, MissionsCountWhatHappensInLevelsAndElsewhere) {
  CenterWorld world;
  world.Join(Mission(9, "[1, 2, 3, 4, 5]") + "," + Mission(11, "[1, 2, 3, 4, 5]") + "," +
             Mission(12, "[100, 200, 300, 400, 500]") + "," + Mission(13, "[1, 2, 3, 4, 5]"));
  // The action service belongs to the gameplay scope, which has to exist before the service is
  // asked for.
  ScopeManager::Instance().CreateScope(ServiceScopeType::GameplayScope);
  auto& level = GameplayActionService::Instance();
  // The two wins differ in each respect: the first has three stars but is not a first try, the
  // second is a first try with two stars. Each mission may count only one of them.
  level.OnLevelWon({.LevelDifficulty = 1, .Stars = 3, .IsFirstTry = false});
  level.OnLevelWon({.LevelDifficulty = 2, .Stars = 2, .IsFirstTry = true});
  // Coins need no level. The inventory reports them itself, and the progress is the plain amount,
  // also below the first goal of 100.
  InventoryService::Instance().AddItemAmount(InventoryType::Coin, 70);
  EXPECT_EQ(ProgressOf(WinLevelsOnFirstTry), 1);
  EXPECT_EQ(ProgressOf(WinLevelsWith3Stars), 1);
  EXPECT_EQ(ProgressOf(WinHardLevels), 1);
  EXPECT_EQ(ProgressOf(EarnCoins), 70);
}

// A second star race reports its stages from the first one on. What the race before has brought stays.
TEST(MissionCenter, ProgressBeforeTheEventCountsFromItsStartAndIsNeverLost) {
  CenterWorld world;
  auto& news = ApplicationActionService::Instance();
  const int start = int(ServiceWorld::Start);
  // Began before the event's start, so its 5 are left out. The two below add up to 4 + 6 = 10.
  news.OnEventProgressGained({EventType::HelmetRush, 5, start - 61});  // of an older helmet rush
  news.OnEventProgressGained({EventType::HelmetRush, 4, start});
  news.OnEventProgressGained({EventType::HelmetRush, 6, start});
  news.OnEventStageCompleted({EventType::RiriDuda, 3, start});
  CenterEvent(Mission(1, "[5, 20, 30, 40, 50]") + "," + Mission(6, "[1, 2, 3, 4, 5]")).Arrive();
  auto info = Info();
  // Neither a helmet rush nor a star race is running here, so the answer has to say that the
  // missions can be played.
  info.set_isdependenciessatisfied(true);
  Center().OnJoined(&info, 1);
  ASSERT_EQ(int(Center().GetState()), int(Playing));
  EXPECT_EQ(ProgressOf(EarnHelmetRushProgress), 10);
  EXPECT_EQ(ProgressOf(WinRiriDudaStage), 3);
  // Stages count by the highest one reached and not by their number: 1 and 2 leave the 3 as it is,
  // and 4 raises it to 4.
  for (const int stage : {1, 2}) news.OnEventStageCompleted({EventType::RiriDuda, stage, start});
  EXPECT_EQ(ProgressOf(WinRiriDudaStage), 3);
  news.OnEventStageCompleted({EventType::RiriDuda, 4, start});
  EXPECT_EQ(ProgressOf(WinRiriDudaStage), 4);
}

TEST(MissionCenter, AChestPaysOnceAndAfterItsMissions) {
  CenterWorld world;
  world.Join();
  const int before = Coins();
  // 2 wins and 6 stars complete stages 0 and 1, but not stage 2.
  world.Win(2);
  EXPECT_FALSE(Center().ClaimMission(WinLevels, 2)) << "not completed";
  EXPECT_TRUE(Center().ClaimMission(WinLevels, 0));
  EXPECT_FALSE(Center().ClaimMission(WinLevels, 0)) << "a second tap";
  EXPECT_TRUE(Center().ClaimChest(0).empty()) << "one mission is left";
  EXPECT_TRUE(Center().ClaimMission(CollectStars, 0));
  EXPECT_EQ(Center().ClaimChest(0).size(), 1u);
  EXPECT_TRUE(Center().ClaimChest(0).empty());
  EXPECT_EQ(Coins(), before + 10);
  EXPECT_EQ(Center().Stages().CurrentStage(), 1);

  const auto old = Info();  // the server had not heard of all this
  // The old answer knows of no claim. If it replaced the state on the device, the first chest
  // could be paid again.
  Center().OnSyncNeeded(&old, 7, false);
  // Stage 1 is still open, so this adds 20 to the 10 from before. With the first chest paid twice
  // it would be 40.
  Center().ClaimAll();
  EXPECT_EQ(Coins(), before + 30) << "the second chest only";
}

// Whichever write the kill prevents, the server will hear of exactly what the player has.
TEST(MissionCenter, AKilledGameHasPaidEachClaimedChestOnce) {
  CenterWorld world;
  world.Join();
  const int before = Coins();
  // Win(2) and Win(3) complete all five stages. The first chest is claimed by hand and the other
  // four by ClaimAll(), so both ways are interrupted.
  const Kills kills(world.Folder(), [&] {
    world.Win(2);
    for (const MissionType type : {WinLevels, CollectStars}) Center().ClaimMission(type, 0);
    Center().ClaimChest(0);
    world.Win(3);
    Center().ClaimAll();
  });
  std::vector<int> seen;
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    // Fresh DAOs read the database that the kill left behind. The shared instances still belong to
    // the world that goes on living.
    InventoryDao inventory;
    MissionCenterMetaDao metas;
    MissionCenterMissionMetaDao missions;
    PriorityCommandMetaDao commands;
    for (DaoBase* dao : {(DaoBase*)&inventory, (DaoBase*)&metas, (DaoBase*)&missions, (DaoBase*)&commands})
      dao->Open(database);
    // Each chest has one bit: 1 means that only the first is claimed, 31 that all five are.
    const int chests = metas.GetMetaEntity(41)->ChestClaimState;
    int paid = 0;
    for (int chest = 0; chest < 5; ++chest) {
      // Skips a chest whose bit is not set. With chests = 1, chest 0 gives 0 and is counted, while
      // chest 1 gives 1 and is passed over.
      if (~chests >> chest & 1) continue;
      paid += 10 * (chest + 1);
      // A chest on disk without its claimed missions would mean that they were written apart.
      for (const auto& mission : missions.GetEventsMissions(41)) EXPECT_GE(mission->LastClaimedStage, chest);
    }
    EXPECT_EQ(inventory.GetInventoryLongAmount(InventoryType::Coin), before + paid);
    // A command still waiting for the server must tell the same chests as the record, or the two
    // sides would drift apart.
    for (const auto& command : commands.GetAllEntries())
      EXPECT_THAT(command->Data, testing::HasSubstr(fmt::format(R"("chest_claim_state":{},)", chests)));
    if (seen.empty() || seen.back() != chests) seen.push_back(chests);
  });
  // No state in between may be seen: ClaimAll() goes from 1 to 31 in a single step, so a kill
  // cannot leave only some of its chests.
  EXPECT_THAT(seen, testing::ElementsAre(0, 1, 31));
}

TEST(MissionCenter, AKilledGameHasJoinedWithAllThatFollowsOrNotAtAll) {
  CenterWorld world(41);  // too early for this event
  CenterEvent().Arrive();
  const auto info = Info();
  const Kills kills(world.Folder(), [&] { Center().OnJoined(&info, 1); });
  // Without several places to kill at, the loop below would prove nothing.
  EXPECT_GT(kills.Count(), 1);
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    MissionCenterMetaDao metas;
    metas.Open(database);
    const auto meta = metas.GetMetaEntity(41);
    // Joining and blocking belong together. A record that is not blocked would let a player at
    // level 41 play after a restart.
    EXPECT_TRUE(!meta || meta->IsEventBlocked);
  });
}

TEST(MissionCenter, EndsWhenNothingIsLeftToClaim) {
  CenterWorld world;
  world.Join();
  const int before = Coins();
  world.Win(3);
  world.Pass(200);
  world.Win(2);  // the level had begun in time
  EXPECT_TRUE(Center().ShouldForceClaim());
  // Three stages pay 10 + 20 + 30 = 60. The two wins after the end bring no further chest.
  EXPECT_EQ(Center().ClaimAll().size(), 3u);
  EXPECT_EQ(Coins(), before + 60);
  EXPECT_EQ(int(Center().GetState()), int(ShowingFinished));
  // The next level start closes the finished event, which makes room for another one.
  Center().OnLevelStart();
  EXPECT_EQ(int(Center().GetState()), int(Finished));
  LiveEvent next = CenterEvent();
  // Needs its own id, as 41 is already finished.
  next.Id = 42;
  next.Arrive();
  EXPECT_EQ(Center().CurrentEventId(), 42);
}

TEST(MissionCenter, AClockThatRanAheadTakesNothingAway) {
  CenterWorld world;
  world.Join();
  world.Pass(200);
  // The service now takes the event for finished, although only the clock has jumped.
  Center().OnLevelStart();
  EXPECT_EQ(int(Center().GetState()), int(Finished));
  world.Pass(-200);
  // Tells the service that the clock was corrected, so it has to bring the event back. The win
  // after it must count and be claimable.
  Center().OnTimeHack();
  world.Win(1);
  world.Pass(200);
  EXPECT_TRUE(Center().ShouldForceClaim());
  EXPECT_EQ(Center().ClaimAll().size(), 1u);
  EXPECT_EQ(int(Center().GetState()), int(ShowingFinished));
}

// The device has lost the event, and still knows how far the player was.
TEST(MissionCenter, ARecordWithoutItsEventIsForgotten) {
  CenterWorld world;
  // Leaves a record and a mission of event 99, of which the device knows nothing else. Joining 41
  // must remove both and not take 99 for the current event.
  MissionCenterMetaDao::Instance().InsertEntity(std::make_shared<MissionCenterMetaEntity>(99));
  MissionCenterMissionMetaDao::Instance().InsertEntity(
      std::make_shared<MissionCenterMissionMetaEntity>(std::nullopt, 99, WinLevels));
  world.Join();
  EXPECT_EQ(Center().CurrentEventId(), 41);
  EXPECT_FALSE(MissionCenterMetaDao::Instance().GetMetaEntity(99));
  EXPECT_TRUE(MissionCenterMissionMetaDao::Instance().GetEventsMissions(99).empty());
}

TEST(MissionCenter, AnEventThatCannotBePlayedNeverComes) {
  // In this order: no mission, a goal of zero, three goals instead of five, falling goals, the
  // same mission twice, and entries that are no missions.
  for (const std::string& missions :
       {std::string(), Mission(8, "[0, 1, 2, 3, 4]"), Mission(8, "[1, 2, 3]"), Mission(8, "[5, 4, 3, 2, 1]"),
        Mission(8, "[1, 2, 3, 4, 5]") + "," + Mission(8, "[1, 2, 3, 4, 5]"), std::string("7, null, {}")}) {
    CenterWorld world;
    // Has to be said before the event arrives, because the error is reported while its data is
    // read.
    world.ExpectError("Could not parse");
    CenterEvent(missions).Arrive();
    EXPECT_EQ(int(Center().GetState()), int(NotAvailable)) << missions;
  }
}

TEST(MissionCenter, NoAnswerOfTheServerPaysTwice) {
  CenterWorld world;
  world.Join();
  Random& dice = Random::Instance();
  const int before = Coins();
  // Mixes chest bits, small stages and the limits of int, so that shifts, indices and comparisons
  // all meet values outside their range.
  const int values[] = {0, 1, 3, 4, 5, 8, 15, 31, -1, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()};
  // The upper bound of Int() is excluded, so the index stays within the array.
  const auto any = [&] { return values[dice.Int(0, int(std::size(values)))]; };
  for (int i = 0; i < 2000; ++i) {
    pb::MissionCenterInfoMeta info;
    // Mostly the right event, because answers for other ids would hardly reach the claiming code.
    info.set_eventid(dice.Int(0, 4) ? 41 : any());
    info.set_segment(any());
    info.set_chestclaimstate(dice.Int(0, 4) ? 0 : any());
    info.set_iseventfinished(dice.Int(0, 9) == 0);
    info.set_isdependenciessatisfied(dice.Int(0, 4));
    for (int k = dice.Int(0, 4); k > 0; --k) {
      auto& mission = *info.add_missions();
      mission.set_missiontype(any());
      mission.set_missionprogress(any());
      mission.set_lastclaimedstage(any());
    }
    // About one answer in ten is missing altogether, and each handler has to cope with null.
    const auto* sent = dice.Int(0, 10) ? &info : nullptr;
    switch (dice.Int(0, 7)) {
      case 0:
        Center().OnJoined(sent, any());
        break;
      case 1:
        Center().OnInfoReceived(sent, any());
        break;
      case 2:
        Center().OnSyncNeeded(sent, any(), dice.Int(0, 2));
        break;
      case 3:
        Center().ClaimMission(dice.Int(0, 2) ? WinLevels : CollectStars, dice.Int(0, 5));
        break;
      case 4:
        // Also tries chests whose missions are not claimed yet, or which are paid already.
        Center().ClaimChest(dice.Int(0, 5), dice.Int(0, 2));
        break;
      case 5:
        Center().ClaimAll();
        break;
      default:
        world.Win(1);
    }
    // Checked after each step, so a failure names the step that paid too much. The limit is the
    // sum of all five chests, 150.
    ASSERT_LE(Coins(), before + 150) << "all that there is, after " << i;
  }
}
}  // namespace
}  // namespace game
