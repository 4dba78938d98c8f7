#include "mainscene/tutorials/TutorialDisplay.h"

#include <SuperBall/superBallState.pb.h>
#include <duckRaceInfoMeta.pb.h>
#include <gtest/gtest.h>
#include <ririDudaInfoMeta.pb.h>

#include "events/dailybonus/DailyBonusClaimDialog.h"
#include "events/dailybonus/DailyBonusService.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "startup/scenes/SceneManager.h"
#include "superball/SuperBallService.h"
#include "superball/home/SuperBallInfoDialog.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
void WinAndComeHome(HeadlessGame& game) {
  SceneManager::Instance().ChangeScene({.Target = SceneEnum::MainScene, .OnScopeCreated = [] {
    UserService::Instance().OnLevelStart();
    UserService::Instance().OnLevelWon(3, 1);
  }});
  game.RunUntilSceneIsOpen();
}
bool IsTeaching() {
  return MainSceneTutorialService::Instance().IsTutorialActive();
}

TEST(TutorialDisplay, ANewTileIsExplainedAfterTheNextLevelAndOnlyOnce) {
  HeadlessGame game({.Level = 20});
  DailyBonusService::Instance().InformDailyBonusAvailability(true);
  WinAndComeHome(game);
  game.RunUntil(&IsTeaching);
  game.Run(2);
  game.Tap(Vec3(0, -6, 0));
  game.PressBack();
  EXPECT_TRUE(IsTeaching()) << "only the tile can be touched";

  game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::DailyBonus)->Object());
  ASSERT_TRUE(game.TopDialog<GenericStepTutorialDialog>());
  game.Run(3);
  game.TapInDialog("Continue");
  game.Run(0.5);
  ASSERT_TRUE(game.TopDialog<DailyBonusClaimDialog>()) << "what the tap leads to otherwise";
  game.TapInDialog("Content/Close");
  game.Run(1);
  EXPECT_FALSE(IsTeaching());
  WinAndComeHome(game);
  game.Run(5);
  EXPECT_FALSE(IsTeaching());
}

TEST(TutorialDisplay, TheBackKeyWaitsForTheLessonButNotForTheDialogsAfterIt) {
  HeadlessGame game({.Level = 150});
  pb::SuperBallState state;
  state.set_iswaitingforfingertutorial(true);
  SuperBallService::Instance().OnJoinSuccessReceived(state, 1);
  WinAndComeHome(game);
  game.RunUntil(&IsTeaching);
  game.Run(2);
  game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::SuperBall)->Object());
  game.Run(2);
  game.PressBack();
  game.Run(1);
  ASSERT_TRUE(game.TopDialog<SuperBallInfoDialog>()) << "an arrow points at its info button";
  game.TapInDialog("Content/Info");
  game.Run(3);
  game.PressBack();
  game.Run(1);
  ASSERT_TRUE(game.TopDialog<SuperBallInfoDialog>()) << "the explanation is over";
  game.TapInDialog("Content/Play");
  game.Run(1);
  ASSERT_TRUE(game.TopDialog<PrelevelDialog>());
  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// Both races have a lesson to give, and the same place at home.
TEST(TutorialDisplay, OnlyATileThatIsSeenIsExplained) {
  HeadlessGame game({.Level = 45});
  EventsDataService::Catalogue catalogue;
  for (const int type : {EventType::DuckRace, EventType::RiriDuda}) {
    auto& event = *catalogue.Add();
    event.set_id(41);
    event.set_type(type);
    event.set_data(
        R"({"stage_data": [{"duration_mins": 10, "reward": {"chest_rewards": [{"reward_type": 2, "amount": 10}]}}]})");
    event.set_startdate(int(TimeService::Instance().CurrentTimeInSeconds() - 60));
    event.set_enddate(event.startdate() + 300'000);
  }
  EventsDataService::Instance().OnEventDataListReceived(catalogue);
  for (const int type : {EventType::DuckRace, EventType::RiriDuda})
    GameEventCallbackService::Instance().FindEvent(type)->TryChangeCurrentEventIndicatorStateToShown();
  pb::DuckRaceInfoMeta ducks;
  ducks.set_eventid(41);
  DuckRaceEventService::Instance().OnInfoMetaReceived(ducks);
  pb::RiriDudaInfoMeta stars;
  stars.set_eventid(41);
  stars.set_isstagefinished(true);
  stars.set_iswaitingfortutorial(true);
  RiriDudaEventService::Instance().OnMetaReceived(stars, {.To = RiriDudaReply::Join});
  ASSERT_TRUE(DuckRaceEventService::Instance().ShouldShowTutorial());

  WinAndComeHome(game);
  game.RunUntil(&IsTeaching);
  game.Run(2);
  game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::RiriDuda)->Object());
  EXPECT_TRUE(game.TopDialog<GenericStepTutorialDialog>());
}
}  // namespace
}  // namespace game
