#include <gmock/gmock.h>

#include "foundation/app/ApplicationStateService.h"
#include "player/TimeService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/system/AcceptDialog.h"

using namespace game;
using testing::ElementsAre;

namespace {
SceneEnum OpenScene() {
  return SceneManager::Instance().ActiveSceneEnum();
}

TEST(StartTest, NewPlayersBeginInALevelAndOthersAtHome) {
  for (const auto& [level, scene] : {std::pair{1, SceneEnum::GameplayScene}, {2, SceneEnum::MainScene}}) {
    HeadlessGame game({.Level = level});
    EXPECT_EQ(OpenScene(), scene) << "at level " << level;
  }
}

TEST(StartTest, OnlyTheLastOfSeveralWishesFollowsAChange) {
  HeadlessGame game({.Level = 2});
  auto& scenes = SceneManager::Instance();
  int opened = 0;
  const auto counting = scenes.OnSceneScopeCreated.Subscribe({&game.Root(), [&] { ++opened; }});
  scenes.OpenGameplayScene();
  scenes.OpenGameplayScene();
  scenes.OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
  EXPECT_EQ(opened, 2);
}

TEST(StartTest, ARestartForgetsAllButTheGeneralServices) {
  HeadlessGame game({.Level = 1});
  ApplicationStateService::Instance().DiviVoriCachedRank = 3;
  auto& scopes = ScopeManager::Instance();
  int restarts = 0;
  const auto counting = scopes.OnScopeCreated.Subscribe(
      {&game.Root(), [&](ServiceScopeType type) { restarts += type == ServiceScopeType::ApplicationScope; }});
  SceneManager::Instance().OpenGameplayScene();
  for (int i = 0; i < 2; ++i) scopes.WaitAndRestart();
  game.RunUntil([&] { return restarts > 0; });
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(restarts, 1) << "for both reasons";
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene) << "also at level 1";
  EXPECT_EQ(ApplicationStateService::Instance().DiviVoriCachedRank, -1);
}

TEST(StartTest, ARestartWhileThePlayerIsAskedForConsentAsksAgain) {
  HeadlessGame game({.Level = 2, .HasConsent = false});
  const auto question = [&] { return game.Root().GetInTree<AcceptDialog>(); };
  game.RunUntil(question);
  ScopeManager::Instance().WaitAndRestart();
  game.RunUntil([&] { return !question(); });
  game.RunUntil(question);
  game.Tap(*question()->Object().Find("Accept"));
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
}

// The home screen stands in for a scene that cannot be built; without it the player can start anew.
TEST(StartTest, ASceneThatCannotBeBuiltIsNoDeadEnd) {
  HeadlessGame game({.Level = 2, .Files = {{"Protoforms/Scenes/GameplayScene.json", "broken"}}});
  game.IgnoreErrors();
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
  int ticks = 0;
  const auto ticking = TimeService::Instance().OnSecondPass.Subscribe({&game.Root(), [&] { ++ticks; }});
  game.Run(2);
  EXPECT_EQ(ticks, 2) << "the clock goes on";
}

TEST(StartTest, ALevelWithoutItsThingsIsLeftAgain) {
  HeadlessGame game({.Level = 2, .Files = {{"Protoforms/Items/MatchItem.json", "{}"}}});
  game.IgnoreErrors();
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
}
}  // namespace
