#include <gmock/gmock.h>

#include "database/DatabaseService.h"
#include "database/dao/GeneralDao.h"
#include "engine/device/Keyboard.h"
#include "engine/files/Preferences.h"
#include "foundation/app/ApplicationStateService.h"
#include "levels/session/LevelStartUtils.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"
#include "ui/dialogs/system/AcceptDialog.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/input/InputService.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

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

// After a long absence the start waits until the player was welcomed back. Meanwhile the server tells what he has won
// on another phone.
TEST(StartTest, HomeOpensForWhoWasLongAway) {
  const FreshFolder data;
  GameServer server;
  {
    HeadlessGame game({.Level = 12, .Data = data, .Files = server.Settings()});
    game.Run(2);
    GeneralDao::Instance().SetLastLaunchDate({});
  }
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_level(20); });
  HeadlessGame game({.Data = data, .Files = server.Settings()});
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 20);

  // The same for a player who signs in after the game has stood open for weeks.
  GeneralDao::Instance().SetLastLaunchDate({});
  ScopeManager::Instance().WaitAndRestart();
  game.RunUntil([] { return !SceneManager::Instance().ActiveScene(); });
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_level(30); });
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 30);
}

// The game replaces a damaged file by a new one. These files cannot even be opened, so nothing could be stored.
TEST(StartTest, WithoutThePlayersDataThereIsNoGame) {
  for (const auto& [file, isInUse] : {std::pair{"gd.lvl", false}, {"ud.lvl0", false}, {"gd.lvl", true}}) {
    World place;
    const auto data = place.Folder() / "data";
    std::unique_ptr<DatabaseService> other;
    if (isInUse)
      other = std::make_unique<DatabaseService>(data / file);
    else
      std::filesystem::create_directories(data / file);
    const std::string reason = isInUse ? "the game runs already" : "the player's data cannot be read";
    place.ExpectError(reason);  // and nothing else
    try {
      HeadlessGame game({.Data = data, .ExpectedErrors = {reason}});
      ADD_FAILURE() << "the game has started without " << file;
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), HasSubstr(reason));
    }
  }
}

TEST(StartTest, OnlyTheLevelOfAKilledGameIsRemembered) {
  World place;
  const auto isMarked = [] { return Preferences::Instance().Has("UnintentionalQuit"); };
  {
    HeadlessGame game({.Level = 1, .Data = place.Folder() / "data"});
    game.Engine().NotifyPause(true);
    game.Frame();
    EXPECT_TRUE(isMarked());
  }
  const World after({}, {.Data = place.Folder() / "data"});
  EXPECT_FALSE(isMarked()) << "the player has closed it himself";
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

// An ad that closes during a scene change asks to hide the loading view.
TEST(StartTest, NobodyUncoversAChange) {
  HeadlessGame game({.Level = 12});
  auto& scenes = SceneManager::Instance();
  scenes.OpenGameplayScene();
  game.Run(0.4);
  scenes.ShowLoadingView();
  game.Run(0.05);
  scenes.HideLoadingView();
  game.Run(0.05);
  EXPECT_TRUE(scenes.SceneChangeInProgress() && scenes.IsLoadingViewTaskRunning());
  game.RunUntilSceneIsOpen();
  EXPECT_FALSE(scenes.IsLoadingViewTaskRunning());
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

// Home keeps the events with which it has opened, and phones keep the game in memory over night.
TEST(StartTest, WhoWakesTheGameAtHomeFindsTodaysGame) {
  HeadlessGame game({.Level = 12});
  int starts = 0;
  const auto counting = ScopeManager::Instance().OnScopeCreated.Subscribe(
      {&game.Root(), [&](ServiceScopeType type) { starts += type == ServiceScopeType::ApplicationScope; }});
  const auto startsAfterSleep = [&](double minutes) {
    starts = 0;
    game.Engine().NotifyPause(true);
    game.Frame();
    game.Frame(minutes * 60);
    game.Engine().NotifyPause(false);
    game.Run(3);
    return starts;
  };
  EXPECT_EQ(startsAfterSleep(59), 0);
  EXPECT_EQ(startsAfterSleep(61), 1);

  LockHold hold;
  std::optional<FullDisk> full;
  const auto winStar = [] { InventoryService::Instance().AddItemAmount(InventoryType::Star, 1); };
  const struct {
    const char* Name;
    std::function<void()> Begin, End;
  } waits[] = {{"a dialog", [&] { game.PressBack(); }, [&] { game.PressBack(); }},
               {"a purchase", [&] { hold = Scenes::Instance().ActiveInput()->HoldInput(); }, [&] { hold.Release(); }},
               {"a popup that waits for its turn",
                [&] {
    hold = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold();
    DialogFlowTask::Register(MainSceneFlowTaskOrder::BoosterUnlocked, [] {});
  }, [&] { hold.Release(); }},
               {"an ad", [&] { hold = Scenes::Instance().Cover(); }, [&] { hold.Release(); }},
               {"a message", [] { Keyboard::Instance().Open("", {}); }, [] { Keyboard::Instance().Close(); }},
               {"a full disk, which would make it forget", [&] {
    full.emplace();
    game.ExpectError("was not written");
    winStar();
    game.Run(1);
    CloseNoSpaceLeft(game);
  }, [&] {
    full.reset();
    winStar();
  }}};
  for (const auto& wait : waits) {
    SCOPED_TRACE(wait.Name);
    game.RunUntilSceneIsOpen();
    game.Run(1);
    wait.Begin();
    game.Run(0.5);
    EXPECT_EQ(startsAfterSleep(61), 0);
    wait.End();
    game.Run(0.8);
    EXPECT_FALSE(SceneManager::Instance().SceneChangeInProgress()) << "the next dialog may follow";
    game.RunUntil([&] { return starts == 1; }, 2);
  }

  game.RunUntilSceneIsOpen();
  game.Run(1);
  game.PressBack();
  EXPECT_EQ(startsAfterSleep(61), 0);
  SceneManager::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  game.Run(3);
  EXPECT_EQ(starts, 0) << "the player has gone on";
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
  LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel);
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(OpenScene(), SceneEnum::MainScene);
  auto& lives = LifeService::Instance();
  EXPECT_EQ(lives.VisualLifeAmount(), lives.CurrentLifeAmount());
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
