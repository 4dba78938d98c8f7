#include "events/ririduda/RiriDudaDialogs.h"

#include <ctime>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Clock.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "events/ririduda/RiriDudaJoinDialog.h"
#include "events/ririduda/RiriDudaResultDialog.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/rewards/GenericChestRewardDialog.h"
#include "mainscene/rewards/GenericRewardDialog.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
// At home, with the stand-in game server and the star race that it has.
struct AStarRaceAtHome : testing::Test {
  AStarRaceAtHome() {
    Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));
    UserPropertiesDao::Instance().Nickname.Set("Pixel");
    OpenHome();
    Race().TryChangeCurrentEventIndicatorStateToShown();
    Race().SetTutorialAsShown();
    Game.Run(1);
  }
  static RiriDudaEventService& Race() { return RiriDudaEventService::Instance(); }
  void OpenHome() {
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    Game.Run(1);
  }
  void Pass(int64_t seconds) {
    Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::seconds(seconds));
    Game.Run(0.1);
  }
  void WinRace() {
    Race().SendJoinStage();
    Game.Run(0.5);
    for (int i = 0; i < 4; ++i) {
      UserService::Instance().OnLevelStart();
      MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // no other tile is explained meanwhile
      UserService::Instance().OnLevelWon(3, 0);
    }
    Game.Run(0.5);
  }
  static GameServer& WithAnswers(GameServer& server) {
    server.ReadAnswers(std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers");
    return server;
  }
  static int Coins() { return InventoryService::Instance().Coins(); }

  GameServer Server;
  HeadlessGame Game{{.Level = 45, .Files = WithAnswers(Server).Settings()}};
};

TEST_F(AStarRaceAtHome, LeadsFromTheInvitationToTheChestAndToTheNextStage) {
  RiriDudaDialogs::ShowCurrent();
  ASSERT_TRUE(Game.TopDialog<RiriDudaJoinDialog>());
  Game.TapInDialog("Content/Join");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 5);
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return Game.TopDialog<RiriDudaInfoDialog>(); }, 8);
  WinRace();
  const int before = Coins();
  Pass(300);
  Game.RunUntil([&] { return Game.TopDialog<RiriDudaResultDialog>(); }, 2);  // the player was looking at the race
  Game.TapInDialog("Content/Continue");
  Game.RunUntil([&] { return Game.TopDialog<GenericChestRewardDialog>(); }, 2);
  EXPECT_EQ(Coins(), before + 100);
  Game.Run(4);
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return Game.TopDialog<RiriDudaJoinDialog>(); }, 10);
  EXPECT_EQ(Race().CurrentStage(), 1);
}

TEST_F(AStarRaceAtHome, PaysLaterWhenTheAnswerToAClaimGetsLost) {
  WinRace();
  Pass(300);
  const int before = Coins();
  RiriDudaDialogs::ShowCurrent();
  Server.Next({.Status = 0}, 99);
  Game.IgnoreErrors();
  Game.TapInDialog("Content/Continue");
  Game.Run(4);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Coins(), before);
  Server.Next({}, 0);
  GameBackendService::Instance().Ping();
  Game.Run(1);
  EXPECT_EQ(Coins(), before + 100);
}
}  // namespace
}  // namespace game
