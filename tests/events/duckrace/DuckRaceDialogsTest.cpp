#include "events/duckrace/DuckRaceDialogs.h"

#include <ctime>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Clock.h"
#include "events/duckrace/DiviVoriJoinDialog.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/duckrace/DuckRaceInfoDialog.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/GenericRewardDialog.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
constexpr const char* Data = R"({"max_possible_step": 10, "stages": [
  {"level_count": 2, "rewards": [{"reward_type": 2, "amount": 10}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 200}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 3000}]}]})";

// At home, with the stand-in game server. The star race, which has the same place there, is over.
struct ADuckRaceAtHome : testing::Test {
  ADuckRaceAtHome() {
    Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    UserPropertiesDao::Instance().Nickname.Set("Pixel");
    const auto star = RiriDudaEventDao::Instance().GetActiveEntry();
    LiveEvent{.Type = EventType::RiriDuda, .Data = *star->Data.Text(), .Id = star->Id, .SecondsLeft = -1}.Arrive();
    LiveEvent{.Type = EventType::DuckRace, .Data = Data, .Id = 299, .SecondsLeft = 300'000}.Arrive();
    Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::WaitingForJoin; }, 5);
    Race().SetTutorialAsShown();
  }
  static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
  static void Win(int levels) {
    for (int i = 0; i < levels; ++i) {
      UserService::Instance().OnLevelStart();
      MainSceneTutorialService::Instance().SetCanShowTutorial(false);  // no other tile is explained meanwhile
      UserService::Instance().OnLevelWon(3, 0);
    }
  }
  void Join() {
    Race().TryJoinEvent({});
    Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::Playing; }, 5);
  }
  static GameServer& WithAnswers(GameServer& server) {
    server.ReadAnswers(std::filesystem::path(CONTENT_SOURCES).parent_path() / "tools/live/answers");
    return server;
  }
  static int Coins() { return InventoryService::Instance().Coins(); }

  GameServer Server;
  HeadlessGame Game{{.Level = 45, .Files = WithAnswers(Server).Settings()}};
};

TEST_F(ADuckRaceAtHome, LeadsFromTheInvitationToThePrizeAndToTheNextRace) {
  Game.RunUntil([] { return MenuDisplayService::Instance().FindDisplay(DisplayType::DiviVori); }, 5);
  Game.Run(1);
  Game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::DiviVori)->Object());
  ASSERT_TRUE(Game.TopDialog<DiviVoriJoinDialog>());
  Game.TapInDialog("Content/Join");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 8);  // free lives for the first race
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>(); }, 8);
  Game.PressBack();
  Game.Run(1);
  Win(2);
  Game.Run(0.5);
  const int before = Coins();
  DuckRaceDialogs::ShowCurrent();
  Game.Run(6);
  Game.PressBack();
  Game.TapInDialog("Content/Bottom");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 2);
  EXPECT_EQ(Coins(), before + 10);
  Game.Run(2);
  Game.TapInDialog("Touch");
  const auto isInvited = [&] {
    auto* const top = DialogService::Instance().CurrentDialog();
    const bool isOther = top && !Game.TopDialog<DiviVoriJoinDialog>() && !Game.TopDialog<GenericRewardDialog>();
    if (isOther) top->Close(false);  // events of others that show themselves first
    return Game.TopDialog<DiviVoriJoinDialog>() != nullptr;
  };
  Game.RunUntil(isInvited, 30);
  EXPECT_EQ(Race().MaxStep(), 3);
}

TEST_F(ADuckRaceAtHome, ShowsWhoHasWonWhileThePlayerWasLooking) {
  Join();
  DuckRaceDialogs::ShowCurrent();
  Game.Run(1);
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::hours(1));
  const auto* const race = DialogService::Instance().CurrentDialog();
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>() && Game.TopDialog<DuckRaceInfoDialog>() != race; }, 4);
  Game.TapInDialog("Content/Bottom");
  Game.RunUntil([&] { return Game.TopDialog<DiviVoriFailDialog>(); }, 4);
  EXPECT_EQ(Race().GetState(), DuckRaceServiceState::WaitingForJoin);
}

// Each prize is paid once: at once, or later when the answer gets lost; not when the server refuses.
TEST_F(ADuckRaceAtHome, PaysOnceWhateverBecomesOfTheAnswer) {
  Join();
  Win(2);
  Game.Run(0.5);
  const int before = Coins();
  Server.Next({.Status = 0}, 99);
  Game.IgnoreErrors();
  Race().SendClaim({});
  Game.Run(20);
  EXPECT_EQ(Coins(), before);
  EXPECT_EQ(Race().GetState(), DuckRaceServiceState::WaitingForClaim);
  Server.Next({}, 0);
  Race().OnTimeHack();  // it asks the server, which has heard the claim
  Game.RunUntil([&] { return Coins() == before + 10; }, 20);
  Race().OnTimeHack();
  Game.Run(1);
  EXPECT_EQ(Coins(), before + 10);

  Join();
  Win(3);
  Game.Run(0.5);
  const int next = Coins();
  Race().SendClaim({});
  Race().SendClaim({});
  Game.Run(1);
  EXPECT_EQ(Coins(), next + 200);
}
}  // namespace
}  // namespace game
