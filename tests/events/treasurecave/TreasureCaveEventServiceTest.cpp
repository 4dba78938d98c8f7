#include "events/treasurecave/TreasureCaveEventService.h"

#include <TreasureCave/joinTreasureCaveChallengeResponseMessage.pb.h>
#include <TreasureCave/joinTreasureCaveResponseMessage.pb.h>
#include <TreasureCave/setTreasureCaveMessage.pb.h>
#include <TreasureCave/setTreasureCaveResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "database/dao/InventoryDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "events/treasurecave/TreasureCaveCommands.h"
#include "events/treasurecave/TreasureCaveUtils.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Kills.h"
#include "tests/support/LiveEvent.h"

namespace game {
namespace {
using enum TreasureCaveEventState;

constexpr int EventId = 41;
std::string Event(int steps = 3, const std::string& more = "") {
  return fmt::format(R"({{"cooldown_duration": 30, "step_count": {}, "level_difficulty_multipliers": [1,2,3,4,5,6],
      "step_elimination_multipliers": [1,1,1,1,1,1,1,1,1,1], "reward_data": {{"reward_type": 2, "amount": 10000}}, {}
      "segments": [{{"winners_count_weights": [{{"winner_count": 6, "winner_weight": 1}}],
                     "item_change_ratios": [0,0,0,0,0,0,0]}}]}})",
                     steps, more);
}
TreasureCaveEventService& Cave() {
  return TreasureCaveEventService::Instance();
}
int64_t Now() {
  return TimeService::Instance().CurrentTimeInSeconds();
}
pb::TreasureCaveInfoMeta Record(bool isOnChallenge) {
  pb::TreasureCaveInfoMeta info;
  info.set_eventid(EventId);
  info.set_isonchallenge(isOnChallenge);
  info.set_challengeendtime(isOnChallenge ? Now() + 3600 : 0);
  info.set_trycount(isOnChallenge);
  return info;
}
// The player is in the cave, without having won anything yet.
void Enter(int steps = 3, const std::string& more = "") {
  LiveEvent{.Type = EventType::TreasureCave, .Data = Event(steps, more), .SecondsLeft = 100'000}.Arrive();
  Cave().OnJoinSuccessReceived(Record(false), 1);
  EXPECT_TRUE(Cave().OnJoinChallengeSuccessReceived(Record(true), 2));
}
void Win() {
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(3, 0);
}
void Lose() {
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
}

TEST(TreasureCaveEventService, TheStateFollowsFromWhatIsStored) {
  HeadlessGame game({.Level = 45});
  LiveEvent{.Type = EventType::TreasureCave, .Data = Event(), .SecondsLeft = 10'000, .IsShown = false}.Arrive();
  EXPECT_EQ(Cave().GetState(), NotShown);
  Cave().TryChangeCurrentEventIndicatorStateToShown();
  EXPECT_EQ(Cave().GetState(), WaitingForJoin);
  Cave().OnJoinSuccessReceived(Record(false), 1);
  const auto meta = TreasureCaveMetaDao::Instance().GetMetaEntity(EventId);
  ASSERT_TRUE(meta);
  const int64_t now = Now();
  const TreasureCaveMetaEntity playing{
      .Id = EventId, .ChallengeEndTime = now + 60, .LevelWinStreak = 1, .CurrentStep = 1, .IsOnChallenge = true};
  const auto with = [&](auto change) {
    TreasureCaveMetaEntity changed = playing;
    change(changed);
    return changed;
  };
  const struct {
    const char* What;
    TreasureCaveMetaEntity Meta;
    int Level;
    TreasureCaveEventState State;
  } cases[] = {
      {"new", {.Id = EventId, .IsWaitingForTutorial = true}, 40, WaitingForTutorial},
      {"too early", {.Id = EventId, .IsWaitingForTutorial = true}, 39, WaitingForLevelRequirement},
      {"known", {.Id = EventId}, 40, WaitingForStart},
      {"just lost", {.Id = EventId, .ChallengeEndTime = now}, 40, WaitingForCooldown},
      {"cooled down", {.Id = EventId, .ChallengeEndTime = now - 1800}, 40, WaitingForStart},
      {"no time for another try", {.Id = EventId, .ChallengeEndTime = now + 9000}, 40, Finished},
      {"won before", {.Id = EventId, .IsEventWon = true}, 40, Finished},
      {"changed by the server", {.Id = EventId, .IsEventBlocked = true}, 40, NotAvailable},
      {"playing", playing, 40, Playing},
      {"left in a level", with([](auto& meta) { meta.LevelWinStreak = -1; }), 40, ChallengeLost},
      {"too slow", with([&](auto& meta) { meta.ChallengeEndTime = now; }), 40, ChallengeLost},
      {"at the treasure", with([&](auto& meta) { meta.LevelWinStreak = meta.CurrentStep = 3; }), 40, ChallengeWon}};
  for (const auto& [what, row, level, state] : cases) {
    *meta = row;
    InventoryService::Instance().SetCurrentLevel(level);
    EXPECT_EQ(Cave().GetState(), state) << what;
  }
}

TEST(TreasureCaveEventService, WonLevelsLeadToTheTreasureWhichIsPaidOnce) {
  HeadlessGame game({.Level = 45});
  Enter();
  EXPECT_EQ(Cave().GetPlayerCount(0), 100);
  for (int step = 1; step <= 3; ++step) {
    EXPECT_TRUE(Cave().IsPlaying());
    Win();
    EXPECT_EQ(Cave().CurrentStep(), step);
  }
  EXPECT_TRUE(Cave().IsChallengeWon());
  EXPECT_EQ(Cave().GetPlayerCount(3), 7);
  const int coins = InventoryService::Instance().Coins();
  Cave().TryFinishChallenge();
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 1430);
  Cave().TryFinishChallenge();

  pb::TreasureCaveInfoMeta late = Record(true);  // from before the prize
  late.set_levelwinstreak(3);
  late.set_currentstep(3);
  for (const int count : {60, 30, 6}) late.mutable_opponentdata()->add_opponentcountperstep(count);
  Cave().OnMetaSyncNeeded(late, 9);
  EXPECT_EQ(Cave().GetState(), Finished);
  Cave().TryFinishChallenge();
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 1430);
}

// Whichever write the kill prevents: if the prize is there, the server will hear of it.
TEST(TreasureCaveEventService, AKilledGameTellsOfThePrizeThatItHasPaid) {
  HeadlessGame game({.Level = 45});
  Enter();
  for (int i = 0; i < 3; ++i) Win();
  const int before = InventoryService::Instance().Coins();
  const Kills kills(game.Engine().Options().Data, [] { Cave().TryFinishChallenge(); });
  std::set<bool> seen;
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    InventoryDao inventory;
    PriorityCommandMetaDao commands;
    TreasureCaveMetaDao caves;
    inventory.Open(database);
    commands.Open(database);
    caves.Open(database);
    const bool isPaid = inventory.GetInventoryLongAmount(InventoryType::Coin) > before;
    const bool isTold = std::ranges::any_of(commands.GetAllEntries(), [](const auto& command) {
      return command->Data.find(R"("is_event_won":true)") != std::string::npos;
    });
    EXPECT_EQ(isTold, isPaid);
    EXPECT_EQ(caves.GetMetaEntity(EventId)->IsEventWon, isPaid) << "or the next start pays it again";
    seen.insert(isPaid);
  });
  EXPECT_EQ(seen.size(), 2u);
}

TEST(TreasureCaveEventService, ALostLevelEndsTheTryAndCostsAPause) {
  HeadlessGame game({.Level = 45});
  Enter();
  Win();
  Lose();
  EXPECT_TRUE(Cave().IsChallengeLost());
  EXPECT_TRUE(Cave().TryFinishChallengeIfLost());
  EXPECT_EQ(Cave().GetState(), WaitingForCooldown);
  EXPECT_EQ(Cave().GetRemainingCooldownDuration(), 1800);
  Win();
  EXPECT_EQ(Cave().CurrentStep(), 0);
}

TEST(TreasureCaveEventService, WhoClosesTheGameInALevelIsOut) {
  HeadlessGame first({.Level = 45});
  Enter();
  Win();
  UserService::Instance().OnLevelStart();
  EXPECT_TRUE(Cave().IsPlaying());
  // The server calls him home: he has lost nothing.
  SceneManager::Instance().OpenMainScene();
  first.RunUntilSceneIsOpen();
  EXPECT_TRUE(Cave().IsPlaying());
  EXPECT_EQ(Cave().CurrentStep(), 1);
  UserService::Instance().OnLevelStart();
  EXPECT_EQ(TreasureCaveMetaDao::Instance().GetMetaEntity(EventId)->LevelWinStreak, -1) << "as the next start finds it";
}

TEST(TreasureCaveEventService, TheInvitationComesBackAfterSomeWonLevels) {
  HeadlessGame game({.Level = 45});
  LiveEvent{.Type = EventType::TreasureCave,
            .Data = Event(3, R"("join_flow_behaviour": {"type": 2, "counter_threshold": 3, "shown_popup_cap": 1},)")}
      .Arrive();
  Cave().OnJoinSuccessReceived(Record(false), 1);
  EXPECT_TRUE(Cave().ShouldRegisterAndCanRunJoinFlowTask());
  Cave().OnJoinDialogShown(false);
  for (const bool isDue : {false, false, true}) {
    Win();
    EXPECT_EQ(Cave().ShouldRegisterAndCanRunJoinFlowTask(), isDue);
  }
  Cave().OnJoinDialogShown(true);
  for (int i = 0; i < 4; ++i) Win();
  EXPECT_FALSE(Cave().ShouldRegisterAndCanRunJoinFlowTask()) << "once is enough";
}

TEST(TreasureCaveEventService, AStoredStateKeepsItsOpponents) {
  HeadlessGame game({.Level = 45});
  TreasureCaveMetaEntity meta{.Id = EventId, .ChallengeEndTime = 5'000'000'000, .LevelWinStreak = -1, .CurrentStep = 2};
  const SetTreasureCaveCommand empty(meta);
  EXPECT_THAT(empty.Serialize(), testing::HasSubstr(R"("opponent_data":[])"));
  meta.OpponentData.emplace().add_opponentcountperstep(77);
  const std::string stored = SetTreasureCaveCommand(meta).Serialize();
  SetTreasureCaveCommand restored;
  ASSERT_TRUE(restored.Deserialize(stored));
  EXPECT_EQ(restored.Serialize(), stored);
  EXPECT_TRUE(restored.CanOverride(empty));
}

TEST(TreasureCaveEventService, ANameOnASignHasLettersOnly) {
  const HeadlessGame game({.Level = 45});
  for (const auto& [name, sign] : std::map<std::string, std::string>{{"zoë_ 7", "ZOË"}, {"42", "42"}, {"", "P"}}) {
    UserPropertiesDao::Instance().Nickname.Set(name);
    EXPECT_EQ(TreasureCaveUtils::GetEligiblePlayerName(), sign);
  }
}

TEST(TreasureCaveEventService, RandomAnswersGrantNothing) {
  HeadlessGame game({.Level = 45});
  game.IgnoreErrors();
  Enter();
  const int coins = InventoryService::Instance().Coins();
  Random& random = Random::Instance();
  static constexpr int64_t numbers[] = {0, 1, 2, 3, -1, 7, 41, 1'000'000, INT64_MIN, INT64_MAX};
  const auto any = [&] { return numbers[size_t(random.Int(0, int(std::size(numbers)) - 1))]; };
  for (int i = 0; i < 500; ++i) {
    pb::SetTreasureCaveResponseMessage answer;
    auto& info = *answer.mutable_infometa();
    info.set_eventid(random.Int(0, 3) ? EventId : any());
    info.set_challengeendtime(any());
    info.set_segment(int(any()));
    info.set_trycount(int(any()));
    info.set_currentstep(int(any()));
    info.set_levelwinstreak(random.Int(0, 1) ? 2 : -1);
    info.set_isonchallenge(random.Int(0, 1));
    info.set_iswaitingfortutorial(random.Int(0, 1));
    for (int count = random.Int(0, 4); count > 0; --count)
      info.mutable_opponentdata()->add_opponentcountperstep(int(any()));
    switch (random.Int(0, 4)) {
      case 0:
        Cave().OnJoinSuccessReceived(info, int(any()));
        break;
      case 1:
        Cave().OnMetaReceived(info, int(any()));
        break;
      case 2:
        Cave().OnMetaSyncNeeded(info, int(any()));
        break;
      case 3:
        Cave().OnEventFullSyncNeeded(info, int(any()));
        break;
      default:
        Cave().OnJoinChallengeSuccessReceived(info, int(any()));
    }
    Cave().TryFinishChallenge();
    Cave().GetBots();
    game.Frame();
  }
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}
}  // namespace
}  // namespace game
