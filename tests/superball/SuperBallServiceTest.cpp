#include "superball/SuperBallService.h"

#include <gmock/gmock.h>

#include "abtest/services/SuperBallAbService.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "superball/SuperBallCommands.h"
#include "tests/superball/WakeSuperBall.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum SuperBallState;

// A player whose level is high enough.
struct ASuperBall : testing::Test {
  ASuperBall() {
    Ball().Initialize();
    InventoryService::Instance().SetCurrentLevel(150);
  }
  static SuperBallService& Ball() { return SuperBallService::Instance(); }
  static void Play(bool isWon) {
    UserService::Instance().OnLevelStart();
    isWon ? UserService::Instance().OnLevelWon(3, 0) : UserService::Instance().OnLevelLost();
  }
  // The game ends, and begins anew.
  static void Restart() {
    SuperBallMetaDao::Instance().ClearCache();
    Ball().OnTimeHack();
  }
  // The killed level cannot go on.
  static void ComeHomeFromAKilledLevel() {
    Ball().OnGameStateLoaded();
    Ball().OnLevelResume();
    Ball().OnMainSceneInitialize();
  }
  static pb::SuperBallState StateOf(int progress, int streak = 0) {
    pb::SuperBallState state;
    state.set_progress(progress);
    state.set_activelevelstreak(streak);
    return state;
  }
  ServiceWorld World;
};

TEST_F(ASuperBall, WakesAfterTenWonLevelsAndGoesWithALostOne) {
  EXPECT_EQ(Ball().GetState(), WaitingForJoin);
  JoinSuperBall(8, true);
  EXPECT_EQ(Ball().GetState(), NotActive);
  Play(false);
  EXPECT_EQ(Ball().CurrentProgress(), 8) << "only a ball can be lost";
  Play(true);
  Play(true);
  EXPECT_EQ(Ball().GetState(), WaitingForActiveTutorial);
  Play(true);
  EXPECT_TRUE(Ball().IsSuperBallActive()) << "a level without its lesson is won all the same";
  Ball().OnGameplayTutorialStarted();
  EXPECT_EQ(Ball().GetState(), Active);
  Play(false);
  EXPECT_EQ(Ball().GetState(), NotActive);
  EXPECT_EQ(Ball().CurrentProgress(), 0);
  EXPECT_EQ(Ball().LastSeenProgress(), 8) << "the tile has yet to show all that";

  InventoryService::Instance().SetCurrentLevel(99);
  EXPECT_EQ(Ball().GetState(), WaitingForLevelRequirement);
}

TEST_F(ASuperBall, IsAtRiskWhileALevelRuns) {
  JoinSuperBall(10);
  Play(true);
  UserService::Instance().OnLevelStart();
  EXPECT_TRUE(Ball().IsSuperBallActive());
  const std::string save = GameplayCacheService::Instance().Serialize();
  Restart();
  EXPECT_FALSE(Ball().IsSuperBallActive()) << "nobody saves it by closing the game";

  ASSERT_TRUE(GameplayCacheService::Instance().Deserialize(save));
  Ball().OnGameStateLoaded();
  EXPECT_TRUE(Ball().IsSuperBallActive()) << "but who goes on with the level has it";
  UserService::Instance().OnLevelWon(3, 0);
  Restart();
  EXPECT_TRUE(Ball().IsSuperBallActive());
  EXPECT_EQ(SuperBallMetaDao::Instance().GetAllEntries().front()->ActiveLevelStreak, 2);
}

TEST_F(ASuperBall, BelievesTheServerButNotInTheMiddleOfALevel) {
  JoinSuperBall(3);
  Ball().OnMetaReceived(2);
  EXPECT_EQ(Ball().GetMostRecentSyncId(), 2);
  Ball().OnMetaSyncNeeded(StateOf(10), 3);
  EXPECT_TRUE(Ball().IsSuperBallActive());
  EXPECT_EQ(Ball().LastSeenProgress(), 10);
  Ball().OnMetaSyncNeeded(StateOf(-99999), 4);
  EXPECT_EQ(Ball().CurrentProgress(), 0);
  Ball().OnMetaSyncNeeded(StateOf(99999), 5);
  EXPECT_EQ(Ball().CurrentProgress(), 10);

  // A full sync arrives, whose state knows nothing of the ball that the level plays with.
  UserService::Instance().OnLevelStart();
  Ball().OnFullSync();
  Ball().OnMetaSyncNeeded(StateOf(0), 6);
  EXPECT_TRUE(Ball().IsSuperBallActive());
  UserService::Instance().OnLevelWon(3, 0);
  Restart();
  EXPECT_TRUE(Ball().IsSuperBallActive());
  EXPECT_EQ(Ball().GetMostRecentSyncId(), 6);
}

TEST_F(ASuperBall, IsGivenBackWhenNobodyHasEndedTheLevel) {
  JoinSuperBall(10);
  UserService::Instance().OnLevelStart();
  Ball().OnMainSceneInitialize();  // the server has called the player home
  Restart();
  EXPECT_TRUE(Ball().IsSuperBallActive());

  UserService::Instance().OnLevelStart();
  Restart();
  ComeHomeFromAKilledLevel();
  EXPECT_TRUE(Ball().IsSuperBallActive());
}

TEST_F(ASuperBall, IsExplainedOnTheHomeScreenBeforeLevelsCount) {
  pb::SuperBallState state = StateOf(0);
  state.set_iswaitingforfingertutorial(true);
  Ball().OnJoinSuccessReceived(state, 1);
  Play(true);
  EXPECT_EQ(Ball().CurrentProgress(), 0);
  const auto& lessons = Listed<DisplayLesson>::All();
  const auto due = std::ranges::find_if(lessons, &DisplayLesson::IsDue);
  ASSERT_NE(due, lessons.end());
  EXPECT_EQ(due->Tile, DisplayType::SuperBall);
  Ball().SetFingerTutorialAsShown();
  Play(true);
  EXPECT_EQ(Ball().CurrentProgress(), 1);
}

TEST_F(ASuperBall, StaysWhenItCameAsAPresentDuringALostLevel) {
  JoinSuperBall(4);
  UserService::Instance().OnLevelStart();
  Ball().ForceActivate();
  UserService::Instance().OnLevelLost();
  EXPECT_TRUE(Ball().IsSuperBallActive());
  Restart();
  EXPECT_TRUE(Ball().IsSuperBallActive());
  Ball().OnGameStateLoaded();
  EXPECT_TRUE(Ball().IsSuperBallActive()) << "also where a killed level goes on";
  ComeHomeFromAKilledLevel();
  EXPECT_TRUE(Ball().IsSuperBallActive()) << "or cannot";
}

TEST_F(ASuperBall, TellsItsWholeStateAlsoAfterARestart) {
  pb::SuperBallState state = StateOf(10, 3);
  state.set_dynamiclevelstreak(7);
  const std::string stored = SetSuperBallStateCommand(state).Serialize();
  EXPECT_EQ(stored, R"({"progress":10,"activation_count":0,"is_waiting_for_tutorial":false,)"
                    R"("is_waiting_for_finger_tutorial":false,"active_level_streak":3,"dynamic_level_streak":7})");
  SetSuperBallStateCommand restored, older;
  EXPECT_TRUE(restored.Deserialize(stored));
  EXPECT_EQ(restored.Serialize(), stored);
  EXPECT_TRUE(older.Deserialize(R"({"progress": 4})"));
  EXPECT_THAT(older.Serialize(), testing::HasSubstr(R"("dynamic_level_streak":0)"));
  EXPECT_TRUE(restored.CanOverride(older));
}
}  // namespace
}  // namespace game
