#include <gmock/gmock.h>

#include "engine/device/Keyboard.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "startup/gates/AccessUtils.h"
#include "startup/gates/AgeVerificationDialog.h"
#include "startup/gates/BlockingDialogs.h"
#include "startup/gates/TimeHackWarningDialog.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/LoadingDialog.h"
#include "ui/dialogs/system/LogDetailDialog.h"
#include "ui/dialogs/system/NoInternetConnectionDialog.h"
#include "ui/dialogs/system/PreReviewFeedbackDialog.h"
#include "ui/dialogs/system/QuitGameDialog.h"
#include "ui/dialogs/system/ReviewUtils.h"
#include "ui/dialogs/system/UpdateDialogs.h"
#include "ui/input/InputService.h"

namespace game {
namespace {
using testing::ElementsAre;

struct SystemDialogsTest : testing::Test {
  template <class T>
  T& Open(const char* path) {
    T& dialog = Dialogs.CreateDialog<T>(path);
    if constexpr (requires { dialog.Initialize(); }) dialog.Initialize();
    dialog.Show();
    Game.Run(0.5);
    return dialog;
  }
  void Tap(const char* name) {
    SceneObject* found = Dialogs.CurrentDialog()->Object().Find(std::string("Content/") + name);
    ASSERT_TRUE(found) << name;
    Game.Tap(*found);
  }

  HeadlessGame Game{{.Level = 2}};
  DialogService& Dialogs = DialogService::Instance();
};

TEST_F(SystemDialogsTest, TheBackKeyAtHomeAsksBeforeItEndsTheGame) {
  Game.PressBack();
  ASSERT_TRUE(Dialogs.IsDialogWithTypeActive<QuitGameDialog>());
  Game.PressBack();
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  Game.PressBack();
  Game.Run(0.5);
  Tap("No");
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  Game.PressBack();
  Game.Run(0.5);
  EXPECT_FALSE(Game.Engine().IsQuitting());
  Tap("Yes");
  EXPECT_TRUE(Game.Engine().IsQuitting());
}

TEST_F(SystemDialogsTest, OnlyWhatMayBePassedOverCloses) {
  Open<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
  Open<SoftUpdateDialog>("Dialogs/SoftUpdateDialog");
  Game.PressBack();
  Game.PressBack();
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());

  Open<ForcedUpdateDialog>("Dialogs/ForcedUpdateDialog");
  Tap("Update");
  Game.PressBack();
  EXPECT_THAT(Game.Links(), ElementsAre(Constants::StoreUrl()));
  Open<AgeVerificationDialog>("Dialogs/AgeVerificationDialog");
  Game.PressBack();
  Open<FullBannedDialog>("Dialogs/FullBannedDialog");
  Game.PressBack();
  auto& loading = Open<LoadingDialog>("Dialogs/Loading/LoadingDialog");
  Game.PressBack();
  EXPECT_EQ(Dialogs.DialogCount(), 4);
  EXPECT_TRUE(loading.Object().Find("Animation/Wheel")->IsActive());
}

// The server may ban the player while the scene closes to which the dialog belongs.
TEST_F(SystemDialogsTest, WhoIsBannedWhileALevelLoadsStaysBanned) {
  SceneManager::Instance().OpenGameplayScene();
  Game.Run(0.2);
  CountryRestrictionUtils::OnCountryRestrictionResponseReceived();
  FullBanUtils::OnFullBanResponseReceived(true);
  Game.RunUntilSceneIsOpen();
  Game.Run(1);
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<FullBannedDialog>());
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<CountryRestrictionDialog>());
  FullBanUtils::OnFullBanResponseReceived(false);
  EXPECT_FALSE(Dialogs.IsDialogWithTypeActive<FullBannedDialog>());
}

TEST_F(SystemDialogsTest, WhoLikesTheGameIsAskedForARatingOnce) {
  for (const char* answer : {"Deny", "Confirm"}) {
    EXPECT_TRUE(ReviewUtils::ShouldShowRateUsDialog(21)) << "before " << answer;
    ReviewUtils::ShowReviewDialog();
    Game.Run(0.5);
    Tap(answer);
    Game.Run(0.5);
    if (!Dialogs.IsAnyActiveDialog()) continue;
    ASSERT_TRUE(Dialogs.IsDialogWithTypeActive<PreReviewFeedbackDialog>()) << "who says no can say why";
    Tap("Feedback");
    Keyboard::Instance().Type("<b>Too</b>  short!");
    Tap("Confirm");
    EXPECT_FALSE(Keyboard::Instance().IsOpen());
    EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
  }
  EXPECT_EQ(DeskDevice::Instance().RequestedReviews(), 1);
  EXPECT_FALSE(ReviewUtils::ShouldShowRateUsDialog(21));
}

TEST_F(SystemDialogsTest, ATesterCanWriteAtOnceWhatHasHappened) {
  std::string told;
  Dialogs.OpenDialog<LogDetailDialog>(
      "Dialogs/LogDetailDialog",
      Callback<std::string>{&Game.Root(), [&](const std::string& detail) { told = detail; }});
  Game.Run(0.5);
  Keyboard::Instance().Type("The lid is loose");
  Tap("Continue");
  EXPECT_EQ(told, "The lid is loose");
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
}

TEST_F(SystemDialogsTest, AMovedClockCostsTheLives) {
  TimeHackWarningDialog::RegisterFlowTask();
  Game.Run(1);
  EXPECT_TRUE(Dialogs.IsDialogWithTypeActive<TimeHackWarningDialog>());
  EXPECT_FALSE(LifeService::Instance().TryUseLife());
  Tap("Continue");
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
}

TEST_F(SystemDialogsTest, TheYoungestCannotGoOn) {
  Open<AgeVerificationDialog>("Dialogs/AgeVerificationDialog");
  const auto lock = SceneManager::Instance().ActiveInput()->HoldInput();
  SceneObject& content = *Dialogs.CurrentDialog()->Object().Find("Content");
  Tap("Age3NotSelected");
  EXPECT_TRUE(content.Find("Continue")->IsActive());
  Tap("Age1NotSelected");
  EXPECT_FALSE(content.Find("Continue")->IsActive());
  EXPECT_TRUE(content.Find("Warning")->IsActive());
  Tap("Age2NotSelected");
  Tap("Continue");
  EXPECT_EQ(KeyPrefsUtils::AgeVerification(), 1);
  EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
}

// He is told once, and plays on when the server answers him again.
TEST_F(SystemDialogsTest, ARestrictedCountryStopsTheLevelForAsLongAsItLasts) {
  InventoryService::Instance().SetCurrentLevel(24);  // its level has no lesson, which would pause it as well
  for (const bool isBeforeTheLevel : {false, true}) {
    SCOPED_TRACE(isBeforeTheLevel);
    if (isBeforeTheLevel) CountryRestrictionUtils::OnCountryRestrictionResponseReceived();
    SceneManager::Instance().OpenGameplayScene();
    Game.RunUntilSceneIsOpen();
    CountryRestrictionUtils::OnCountryRestrictionResponseReceived();
    Game.Run(1);
    EXPECT_EQ(Dialogs.DialogCount(), 1);
    const auto& pause = GameplaySceneStateService::Instance().Pause;
    EXPECT_TRUE(pause.IsLocked());
    EXPECT_TRUE(KeyPrefsUtils::IsCountryRestricted());
    CountryRestrictionUtils::OnAnswerReceived();
    Game.Run(1);
    EXPECT_FALSE(Dialogs.IsAnyActiveDialog());
    EXPECT_FALSE(pause.IsLocked());
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
  }
}

TEST_F(SystemDialogsTest, WhoeverNeedsAConnectionHearsWhenTheNoticeIsGone) {
  int told = 0;
  auto& dialog = Dialogs.CreateDialog<NoInternetConnectionDialog>("Dialogs/NoConnectionDialog");
  dialog.Initialize({&Game.Root(), [&] { ++told; }});
  dialog.Show();
  Game.Run(0.5);
  EXPECT_EQ(told, 0);
  Tap("Continue");
  EXPECT_EQ(told, 1);
}
}  // namespace
}  // namespace game
