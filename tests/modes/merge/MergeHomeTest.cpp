#include <Merge/mergeInfoMeta.pb.h>
#include <gtest/gtest.h>

#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "modes/merge/dialogs/MergeBookendDialog.h"
#include "modes/merge/dialogs/MergeDialogs.h"
#include "modes/merge/dialogs/MergeInfoDialog.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "tests/modes/merge/MergeWorld.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
namespace {
MergeEventService& Merge() {
  return MergeEventService::Instance();
}
struct MergeHome : HeadlessGame {
  explicit MergeHome(int level = 30, int secondsLeft = 600) : HeadlessGame({.Level = level}) {
    LiveEvent{.Type = EventType::Merge,
              .Data = MergeEventOfTheDesk().at("data").get<std::string>(),
              .SecondsLeft = secondsLeft,
              .DlcKey = "MergeToyshop"}
        .Arrive();
    pb::MergeInfoMeta info;
    info.set_eventid(41);
    Merge().OnAnswer(MergeResponseStatus::Joined, &info, 1);
    Run(1);
  }
  static DisplayBase* Tile() { return MenuDisplayService::Instance().FindDisplay<DisplayBase>(DisplayType::Merge); }
  template <class Dialog>
  void WaitFor() {
    RunUntil([] { return TopDialog<Dialog>(); }, 5);
    ASSERT_TRUE(TopDialog<Dialog>());
  }
};

TEST(MergeHome, AFirstPlayerIsLedFromTheTileOntoTheBoard) {
  MergeHome game;
  ASSERT_TRUE(MergeHome::Tile());
  EXPECT_TRUE(Merge().ShouldShowTutorial());
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeBookendDialog>();
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Down/Face"), "Toyshop");
  game.TapInDialog("Content/Action");
  game.WaitFor<GenericStepTutorialDialog>();
  game.Run(4);
  game.Tap({});
  game.WaitFor<MergeInfoDialog>();
  EXPECT_EQ(Merge().EnergyCount(), 30);
  EXPECT_FALSE(Merge().ShouldShowTutorial());
}

TEST(MergeHome, NobodyIsLedOntoTheBoardOfAnEventThatAnotherPhoneHasEnded) {
  MergeHome game;
  Merge().CurrentMeta()->IsWaitingForTutorial = false;
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeBookendDialog>();
  pb::MergeInfoMeta info;
  info.set_eventid(41);
  info.set_hasseenjoindialog(true);
  info.set_iscompleted(true);
  Merge().OnAnswer(MergeResponseStatus::NeedSync, &info, 2);
  game.TapInDialog("Content/Action");
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST(MergeHome, NobodySeesItBelowItsLevel) {
  MergeHome game(24);
  EXPECT_FALSE(MergeHome::Tile());
}

// Whoever comes home after the end is shown the board once more, and what has become of his energy.
TEST(MergeHome, TheLastChanceOpensTheBoardAndGivingUpEndsTheEvent) {
  MergeHome game(30, 20);
  Merge().SetMainTutorialAsShown();
  Merge().OnJoinDialogShown();
  game.Run(20);
  EXPECT_TRUE(Merge().IsLastChance());
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelLost();
  game.WaitFor<MergeInfoDialog>();
  game.Run(1);
  game.PressBack();
  game.WaitFor<MergeQuitWarningDialog>();
  game.TapInDialog("Content/Quit");
  game.WaitFor<MergeConversionDialog>();
  EXPECT_EQ(int(Merge().GetState()), int(MergeState::Finished));
  game.Run(4);
  game.Tap({});
  game.WaitFor<MergeBookendDialog>();
  game.TapInDialog("Content/Action");
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST(MergeHome, WhoGivesUpWhileANewThingIsCelebratedSeesWhatHisEnergyBecomes) {
  MergeHome game(30, 20);
  Merge().SetMainTutorialAsShown();
  Merge().OnJoinDialogShown();
  Merge().CurrentMeta()->BoardData = R"(["301;0;0;;","101;0;0;;"])";
  game.Run(20);
  game.Tap(MergeHome::Tile()->View().Button().Object());
  game.WaitFor<MergeInfoDialog>();
  game.Run(1);
  game.Tap(HeadlessGame::TopDialog<MergeInfoDialog>()->GeneratorButton());
  EXPECT_FALSE(HeadlessGame::TopDialog<MergeInfoDialog>()->IsNewItemFoundFlowFinished());
  game.PressBack();
  game.TapInDialog("Content/Quit");
  game.Run(2);
  game.WaitFor<MergeConversionDialog>();
}
}  // namespace
}  // namespace game
