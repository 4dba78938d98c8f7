#include "events/duckrace/DuckRaceDialogs.h"

#include <duckRaceInfoMeta.pb.h>
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/desk/DeskDevice.h"
#include "events/duckrace/DiviVoriJoinDialog.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/duckrace/DuckRaceInfoDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/GenericRewardDialog.h"
#include "tests/events/races/RaceAtHome.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
constexpr const char* Data = R"({"max_possible_step": 10, "stages": [
  {"level_count": 2, "rewards": [{"reward_type": 2, "amount": 10}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 200}]},
  {"level_count": 3, "rewards": [{"reward_type": 2, "amount": 3000}]}]})";

// Without the star race, which has the same place at home.
struct ADuckRaceAtHome : RaceAtHome {
  ADuckRaceAtHome() : RaceAtHome("starrace") {
    UserPropertiesDao::Instance().Nickname.Set("Pixel");
    LiveEvent{.Type = EventType::DuckRace, .Data = Data, .Id = 299, .SecondsLeft = 300'000}.Arrive();
    Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::WaitingForJoin; }, 5);
    Race().SetTutorialAsShown();
  }
  static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
  void Join() {
    Race().TryJoinEvent({});
    Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::Playing; }, 5);
  }
};

TEST_F(ADuckRaceAtHome, LeadsFromTheInvitationToThePrizeAndToTheNextRace) {
  Game.RunUntil([] { return MenuDisplayService::Instance().FindDisplay(DisplayType::DiviVori); }, 5);
  Game.Run(1);
  Game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::DiviVori)->Object());
  ASSERT_TRUE(Game.TopDialog<DiviVoriJoinDialog>());
  Game.Run(0.3);
  Game.Tap(*DialogService::Instance().CurrentDialog()->Object().Find("Content/Join"));
  ASSERT_TRUE(Game.TopDialog<DiviVoriJoinDialog>()) << "nobody joins by a tap in haste";
  Game.TapInDialog("Content/Join");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 8);  // free lives for the first race
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>(); }, 8);
  Game.PressBack();
  Game.Run(1);
  WinLevels(2);
  const int before = Coins();
  DuckRaceDialogs::ShowCurrent();
  Game.Run(6);
  Game.PressBack();
  Game.TapInDialog("Content/Bottom");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 2);
  EXPECT_EQ(Coins(), before + 10);
  Game.Run(2);
  Game.TapInDialog("Touch");
  RunUntilInvited<DiviVoriJoinDialog, GenericRewardDialog>();
  EXPECT_EQ(Race().MaxStep(), 3);

  std::vector<std::string> told;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
    if (event.Name.starts_with("DiviVori")) told.push_back(event.Name);
  EXPECT_THAT(told, testing::ElementsAre("DiviVoriEnter", "DiviVoriDialogOpen", "DiviVoriDialogOpen", "DiviVoriClaim"));
}

TEST_F(ADuckRaceAtHome, BeginsBelowTheDialogOfALevelWithoutANickname) {
  UserPropertiesDao::Instance().Nickname.Set("");
  PrelevelDialog::Open(0);
  Game.TapInDialog("DuckRaceJoinBottomDialogSection/Start");
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 8);
  Game.TapInDialog("Touch");
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>(); }, 8);
}

TEST_F(ADuckRaceAtHome, AGiftThatNobodyCouldShowDoesNotComeWithTheNextRace) {
  DuckRaceDialogs::JoinRace({});
  Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::Playing; }, 5);
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  Race().SendClaim({});
  Game.RunUntil([] { return Race().GetState() == DuckRaceServiceState::WaitingForJoin; }, 5);
  DialogService::Instance().CloseAllDialogsSilent();
  DuckRaceDialogs::JoinRace({});
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>(); }, 8);
}

TEST_F(ADuckRaceAtHome, OpensNothingWithoutANetwork) {
  Join();
  Game.Run(1);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  const auto* const tile = MenuDisplayService::Instance().FindDisplay(DisplayType::DiviVori);
  ASSERT_TRUE(tile);
  Game.Tap(tile->Object());
  Game.Run(0.5);
  EXPECT_FALSE(Game.TopDialog<DuckRaceInfoDialog>());
  EXPECT_TRUE(tile->Object().Find("Rank")->IsActive()) << "the place that was seen last";
}

TEST_F(ADuckRaceAtHome, ShowsWhoHasWonWhileThePlayerWasLooking) {
  Join();
  DuckRaceDialogs::ShowCurrent();
  Game.Run(1);
  const auto* const race = DialogService::Instance().CurrentDialog();
  Game.TapInDialog("Content/Info");
  Pass(3600);
  Game.Run(2);
  auto* const lesson = Game.TopDialog<GenericStepTutorialDialog>();
  ASSERT_TRUE(lesson) << "nobody takes it away from him";
  lesson->Close(false);
  Game.RunUntil([&] { return Game.TopDialog<DuckRaceInfoDialog>() && Game.TopDialog<DuckRaceInfoDialog>() != race; },
                4);
  Game.TapInDialog("Content/Bottom");
  Game.RunUntil([&] { return Game.TopDialog<DiviVoriFailDialog>(); }, 4);
  EXPECT_EQ(Race().GetState(), DuckRaceServiceState::WaitingForJoin);
}

TEST_F(ADuckRaceAtHome, MakesRoomForTheNextEvent) {
  Join();
  Pass(300'001);
  LiveEvent{.Type = EventType::DuckRace, .Data = Data, .Id = 300}.Arrive();
  EXPECT_EQ(Race().CurrentEventId(), 299) << "its last race is still open";
  EXPECT_EQ(Race().GetState(), DuckRaceServiceState::Finished);
  Race().OnMainSceneInitialize();
  Game.Run(1);
  EXPECT_EQ(Race().CurrentEventId(), 300);
}

// Each prize is paid once: at once, or later when the answer gets lost.
TEST_F(ADuckRaceAtHome, PaysOnceWhateverBecomesOfTheAnswer) {
  Join();
  WinLevels(2);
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
  WinLevels(3);
  const int next = Coins();
  Race().SendClaim({});
  Race().SendClaim({});
  Game.Run(1);
  EXPECT_EQ(Coins(), next + 200);

  // The prize also comes when the event is over.
  Join();
  WinLevels(3);
  Pass(300'000);
  const int last = Coins();
  Race().SendClaim({});
  EXPECT_EQ(Coins(), last);
  Game.Run(1);
  EXPECT_EQ(Coins(), last + 3000);
  const auto isShown = [&] {  // other events may show themselves before
    auto* const top = DialogService::Instance().CurrentDialog();
    if (top && !Game.TopDialog<GenericRewardDialog>()) top->Close(false);
    return Game.TopDialog<GenericRewardDialog>() != nullptr;
  };
  Game.RunUntil(isShown, 20);
}

TEST_F(ADuckRaceAtHome, PaysNothingForAClaimThatNeverLeftThePhone) {
  Join();
  WinLevels(2);
  const int before = Coins();
  Game.IgnoreErrors();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Race().SendClaim({});
  pb::DuckRaceInfoMeta info;  // another phone has claimed it since
  info.set_eventid(Race().CurrentEventId());
  info.set_trycount(1);
  info.set_wincount(1);
  Race().OnInfoMetaReceived(info);
  EXPECT_EQ(Coins(), before);
}
}  // namespace
}  // namespace game
