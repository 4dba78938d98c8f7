#include "events/ririduda/RiriDudaDialogs.h"

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "engine/device/Keyboard.h"
#include "engine/text/TextRenderer.h"
#include "events/races/RaceProgressSection.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "events/ririduda/RiriDudaJoinDialog.h"
#include "events/ririduda/RiriDudaResultDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/GenericChestRewardDialog.h"
#include "mainscene/rewards/GenericRewardDialog.h"
#include "tests/events/races/RaceAtHome.h"
#include "ui/interactables/InputField.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
struct AStarRaceAtHome : RaceAtHome {
  AStarRaceAtHome() {
    // The race's tile comes with the next catalogue, when the server knows that the player is about to see it.
    const auto event = RiriDudaEventDao::Instance().GetActiveEntry();
    LiveEvent{.Type = EventType::RiriDuda, .Data = *event->Data.Text(), .Id = event->Id, .IsShown = false}.Arrive();
    Game.RunUntil([] { return MenuDisplayService::Instance().FindDisplay(DisplayType::RiriDuda); }, 5);
  }
  static RiriDudaEventService& Race() { return RiriDudaEventService::Instance(); }
  void WinRace() {
    Race().SetTutorialAsShown();
    Game.Run(0.5);
    Race().SendJoinStage();
    Game.Run(0.5);
    WinLevels(4);
  }
  // The strip below the dialog before a level: its name, or the scores from left to right, with a crown for the leader.
  static std::string Strip() {
    DialogService::Instance().CloseAllDialogsSilent();
    PrelevelDialog::Open(0);
    const auto& dialog = DialogService::Instance().CurrentDialog()->Object();
    std::string cards;
    for (const auto* card : dialog.GetAllInTree<RaceProgressCard>()) {
      const std::string crown = card->Object().Find("Badge")->IsActive() ? "!" : "";
      cards = " " + card->Object().Find("Score/Text")->Get<TextRenderer>()->Text() + crown + cards;
    }
    const auto* strip = dialog.GetInTree<BottomDialogSectionBase>();
    return !cards.empty() ? cards : strip ? strip->Object().Name() : "none";
  }
};

TEST_F(AStarRaceAtHome, LeadsFromTheInvitationToTheChestAndToTheNextStage) {
  Game.Run(1);
  Game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::RiriDuda)->Object());
  ASSERT_TRUE(Game.TopDialog<GenericStepTutorialDialog>());
  Game.Run(6);
  Game.TapInDialog("Continue");
  Game.RunUntil([&] { return Game.TopDialog<RiriDudaJoinDialog>(); }, 3);
  Game.TapInDialog("Content/Join");
  DialogService::Instance().CurrentDialog()->Object().GetInTree<InputField>()->Focus();  // whoever races has a name
  Keyboard::Instance().Type("Pixel");
  Game.TapInDialog("Content/Continue");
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
  RunUntilInvited<RiriDudaJoinDialog, GenericChestRewardDialog>();
  EXPECT_EQ(Race().CurrentStage(), 1);
}

TEST_F(AStarRaceAtHome, StandsBelowTheDialogBeforeALevel) {
  EXPECT_EQ(Strip(), "none") << "the tile explains the race first";
  Race().SetTutorialAsShown();
  EXPECT_EQ(Strip(), "RiriDudaJoinBottomDialogSection");
  Race().SendJoinStage();
  Game.Run(1);
  EXPECT_EQ(Strip(), " 0 0 0 0 0!");
  WinLevels(4);
  Pass(Race().StageRemainingTime() + 1);
  EXPECT_EQ(Strip(), "RiriDudaClaimBottomDialogSection");
  DeskDevice::Instance().SetNetwork(Reachability::None);
  EXPECT_EQ(Strip(), "none");
}

TEST_F(AStarRaceAtHome, PaysLaterWhenTheAnswerToAClaimGetsLost) {
  WinRace();
  Pass(300);
  const int before = Coins();
  RiriDudaDialogs::ShowResult();
  Server.Next({.Status = 0}, 99);
  Game.IgnoreErrors();
  Game.TapInDialog("Content/Continue");
  Game.Run(4);
  EXPECT_FALSE(Game.TopDialog<RiriDudaResultDialog>());
  EXPECT_EQ(Coins(), before);
  RiriDudaDialogs::ShowResult();
  Server.Next({}, 0);
  GameBackendService::Instance().Ping();
  Game.Run(1);
  EXPECT_EQ(Coins(), before + 100);
  EXPECT_TRUE(Game.TopDialog<GenericChestRewardDialog>()) << "he was looking at it";
}

TEST_F(AStarRaceAtHome, ClaimsNothingWithoutANetworkAndShowsALateChestByItself) {
  WinRace();
  Pass(300);
  const int before = Coins();
  Game.IgnoreErrors();
  RiriDudaDialogs::ShowResult();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Game.TapInDialog("Content/Continue");
  Game.Run(4);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  Game.Run(10);
  EXPECT_EQ(Coins(), before) << "another phone may have claimed it meanwhile";
  RiriDudaDialogs::ShowResult();
  Server.Next({.Status = 0}, 99);
  Game.TapInDialog("Content/Continue");
  Game.Run(4);
  Server.Next({}, 0);
  GameBackendService::Instance().Ping();
  RunUntilInvited<GenericChestRewardDialog, GenericChestRewardDialog>();
  EXPECT_EQ(Coins(), before + 100);
}

TEST_F(AStarRaceAtHome, ShowsARaceToWhichTheServerAgreedLate) {
  UserPropertiesDao::Instance().Nickname.Set("Pixel");
  Race().SetTutorialAsShown();
  Game.Run(0.5);
  Game.IgnoreErrors();
  Server.Next({.Status = 0}, 99);
  RiriDudaDialogs::JoinStage({});
  Game.Run(5);
  ASSERT_FALSE(Race().DidUserJoinStage());
  Server.Next({}, 0);
  GameBackendService::Instance().Ping();
  Game.RunUntil([&] { return Game.TopDialog<GenericRewardDialog>(); }, 5);
  EXPECT_TRUE(Race().DidUserJoinStage());
}

TEST_F(AStarRaceAtHome, ShowsTheFirstGiftAlsoWhenTheServerWasSlowerThanTheSearch) {
  Race().SetTutorialAsShown();
  Game.Run(0.5);
  Race().SendJoinStage();
  Game.Run(0.5);
  RiriDudaDialogs::ShowCurrent();
  EXPECT_TRUE(Game.TopDialog<GenericRewardDialog>());
}
}  // namespace
}  // namespace game
