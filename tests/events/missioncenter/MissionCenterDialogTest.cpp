/*
 * Plays the mission center in a running home scene, through its tile, its dialog and its banners.
 * AFirstMissionCenter delivers the event and waits until it is played; MissionCenterDialogs builds
 * on it and clears tutorials and open dialogs away, so that its tests start from a quiet home
 * screen. The tests then add progress or claim through Center(), tap what the dialog shows, and
 * compare texts and coins. The last test needs no scene and checks how the state command is
 * written and read.
 */
#include <gmock/gmock.h>

#include "events/missioncenter/MissionBannerView.h"
#include "events/missioncenter/MissionCenterCommands.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/missioncenter/MissionCenterInfoDialog.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/DelayedRewardService.h"
#include "tests/events/races/RaceAtHome.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum MissionCenterEventState;
using enum MissionType;

MissionCenterEventService& Center() {
  return MissionCenterEventService::Instance();
}
// A number from 1 is appended to these paths, while the service counts stages from 0: "Stage1"
// shows stage 0.
const std::string Missions = "Content/Bottom/Missions/Mission", Stages = "Content/Bottom/Stages/Stage";

// A player with the server of ./play --live, who has just joined.
struct AFirstMissionCenter : RaceAtHome {
  AFirstMissionCenter() {
    const auto event = Center().CurrentEvent();
    // The current event arrives once more with its own data and id, now as one that the player has
    // not been shown.
    LiveEvent{.Type = EventType::MissionCenter, .Data = *event->Data.Text(), .Id = event->Id, .IsShown = false}
        .Arrive();
    // Joining takes some frames, and everything below relies on an event that is already being
    // played.
    Game.RunUntil([] { return Center().IsPlaying(); }, 5);
  }
};

// The tile opens the dialog, and two sentences explain it.
TEST_F(AFirstMissionCenter, IsExplainedOnce) {
  // Keeps the other tutorials of the home screen from getting in the way of the tile.
  MainSceneTutorialService::Instance().SetCanShowTutorial(false);
  Game.Run(3);
  DialogService::Instance().CloseAllDialogsSilent();
  Game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::MissionCenter)->Object());
  Game.Run(3);
  ASSERT_TRUE(HeadlessGame::TopDialog<MissionCenterInfoDialog>());
  for (int sentence = 0; sentence < 2; ++sentence) {
    // While a sentence is shown, the back button must not close the dialog. A tap anywhere leads
    // on to the next sentence.
    Game.PressBack();
    EXPECT_TRUE(HeadlessGame::TopDialog<MissionCenterInfoDialog>());
    Game.Tap(Vec3(0));
    Game.Run(1);
  }
  Game.TapInDialog("Content/Top/Close");
  Game.Run(5);
  EXPECT_FALSE(HeadlessGame::TopDialog<MissionCenterInfoDialog>());
  Center().OpenInfoDialog();
  Game.Run(3);
  Game.PressBack();
  Game.Run(1);
  EXPECT_FALSE(HeadlessGame::TopDialog<MissionCenterInfoDialog>()) << "nothing holds the player up again";
}

struct MissionCenterDialogs : AFirstMissionCenter {
  MissionCenterDialogs() {
    // Both explanations count as seen, otherwise they would hold up the taps of the tests.
    Center().SetTutorialAsShown();
    Center().SetDialogTutorialAsShown();
    MainSceneTutorialService::Instance().SetCanShowTutorial(false);
    Game.Run(3);
    DialogService::Instance().CloseAllDialogsSilent();
  }
  // The first goal of each mission completes stage 0 and not more than the data asks for.
  static void CompleteFirstStage() {
    for (const MissionEntry& each : Center().Stages().Missions) Center().AddProgress(each.Type, each.Goals[0], 0);
  }
  // Needs the info dialog on top, since the taps go to whatever dialog is open.
  void TakeGears() {
    for (int i = 1; i <= 4; ++i) Game.TapInDialog(Missions + std::to_string(i));
  }
};

TEST_F(MissionCenterDialogs, FingersBringTheGearsAndTakeTheChest) {
  CompleteFirstStage();
  DialogService::Instance().CloseAllDialogsSilent();
  Game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::MissionCenter)->Object());
  Game.Run(3);
  ASSERT_TRUE(HeadlessGame::TopDialog<MissionCenterInfoDialog>());
  const int before = Coins();
  TakeGears();
  // Claiming the last gear moves the stage on at once, before the chest is paid. Dialog and
  // service therefore disagree for a moment about what is current.
  EXPECT_EQ(Center().Stages().CurrentStage(), 1);
  EXPECT_EQ(Coins(), before) << "the chest has yet to be taken";
  // The button turns into "Claim" only when the gears have reached it, so the test waits for the
  // text and not for a fixed time.
  Game.RunUntil([&] { return HeadlessGame::TextInDialog(Stages + "1/Button/Text") == "Claim"; }, 6);
  Game.TapInDialog(Stages + "1/Button");
  EXPECT_EQ(Coins(), before + 50);
  Game.Run(8);
  Game.TapInDialog(Stages + "1/Button");  // looks at the stage
  EXPECT_EQ(Coins(), before + 50);
  Game.TapInDialog("Content/Top/Close");
  Game.Run(2);
  // The reward dialog follows when the info dialog has been closed, though the coins were paid at
  // the tap.
  EXPECT_TRUE(HeadlessGame::TopDialog<RewardDialogBase>());
}

// All missions are done: the last chest is the only thing left, and the player sees where to tap.
TEST_F(MissionCenterDialogs, TheGrandPrizeWaitsUnderOneButton) {
  // The last goal of a mission covers all earlier ones, so one call completes its five stages.
  for (const MissionEntry& each : Center().Stages().Missions) Center().AddProgress(each.Type, each.Goals.back(), 0);
  DialogService::Instance().CloseAllDialogsSilent();
  for (int stage = 0; stage < 5; ++stage) {
    for (const MissionEntry& each : Center().Stages().Missions) Center().ClaimMission(each.Type, stage);
    // A chest opens only after the missions of its stage are claimed. The fifth, stage 4, is left
    // for the button.
    if (stage < 4) Center().ClaimChest(stage);
  }
  const int before = Coins();
  Center().OpenInfoDialog();
  Game.Run(2);
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Bottom/Finish/Face/Label"), "Claim");
  Game.TapInDialog("Content/Bottom/Finish");
  // The first tap pays and finishes the event. The second one only leads on to the reward dialog
  // and must not pay again.
  EXPECT_EQ(Coins(), before + 1000);
  EXPECT_EQ(int(Center().GetState()), int(ShowingFinished));
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Top/Timer/Text"), "All done!");
  Game.TapInDialog("Content/Bottom/Finish");
  Game.RunUntil([] { return HeadlessGame::TopDialog<RewardDialogBase>(); }, 3);
  EXPECT_EQ(Coins(), before + 1000);
}

TEST_F(MissionCenterDialogs, WhoLeavesBeforeTheChestHasComeFindsItLater) {
  CompleteFirstStage();
  Center().OpenInfoDialog();
  Game.Run(2);
  TakeGears();
  // Closes the dialog right after the last tap, without waiting for the button to change.
  Game.TapInDialog("Content/Top/Close");
  Game.Run(1);
  EXPECT_FALSE(HeadlessGame::TopDialog<MissionCenterInfoDialog>());
  Center().OpenInfoDialog();
  Game.Run(2);
  // The gears were saved as claimed, so the reopened dialog offers the chest without any
  // animation.
  EXPECT_EQ(HeadlessGame::TextInDialog(Stages + "1/Button/Text"), "Claim");
}

TEST_F(MissionCenterDialogs, ClaimsWhatIsLeftWhenItOpensAtTheEnd) {
  CompleteFirstStage();
  const int before = Coins();
  // With true the dialog claims everything that is due while it opens, which is why the coins are
  // checked before a single frame has run.
  Center().OpenInfoDialog(true);
  EXPECT_EQ(Coins(), before + 50);
  Game.Run(1);
  DialogService::Instance().CurrentDialog()->Close();
  Game.Run(2);
  EXPECT_TRUE(HeadlessGame::TopDialog<RewardDialogBase>()) << "also when the player does not wait";
}

TEST_F(MissionCenterDialogs, NoCounterWaitsForWhatWasClaimedWhenHomeOpensAnew) {
  CompleteFirstStage();
  Center().OpenInfoDialog(true);
  const auto delayed = [] { return DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin); };
  // The claimed coins wait for an animation in the dialog. A new home scene will not play it, so
  // opening one has to release the amount.
  EXPECT_GT(delayed(), 0);
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  EXPECT_EQ(delayed(), 0);
}

// Coins are earned at home. A banner never covers a dialog that it has nothing to do with.
TEST_F(MissionCenterDialogs, BannersTellOfEachGoalOneAfterAnother) {
  const auto banner = [] { return DialogService::Instance().DialogContainer().GetInTree<MissionBannerView>(); };
  // 120 coins pass the goals of 50 and 100 at the same time, so two banners have to queue up.
  Center().AddProgress(EarnCoins, 120, 0);
  std::vector<std::string> seen;
  // Looks at the banner every 0.1 and notes its text only when it changes. A banner that stays
  // through many looks is thus counted once.
  for (int i = 0; i < 80; ++i) {
    Game.Run(0.1);
    // There may be no banner yet, or one that is hidden between two goals.
    if (!banner() || !banner()->IsShown()) continue;
    const std::string text = banner()->Object().Find("Edge/Banner/Text")->Get<TypesetterTemplate>()->Text();
    if (seen.empty() || seen.back() != text) seen.push_back(text);
  }
  EXPECT_THAT(seen, testing::ElementsAre("Earn 50 coins", "Earn 100 coins"));
  Center().OpenInfoDialog();
  Center().AddProgress(EarnCoins, 100, 0);
  Game.Run(3);
  EXPECT_FALSE(banner()->IsShown());
}

TEST(MissionCenter, ItsStateIsStoredWithAllMissions) {
  const ServiceWorld world;
  SetMissionCenterStateCommand::Request state;
  state.set_eventid(41);
  for (const int type : {8, 10}) state.add_missions()->set_missiontype(type);
  const std::string stored = SetMissionCenterStateCommand(state).Serialize();
  SetMissionCenterStateCommand read;
  ASSERT_TRUE(read.Deserialize(stored));
  // Writing what was read must give the same text again, so no field is lost on the way.
  EXPECT_EQ(read.Serialize(), stored);
  EXPECT_THAT(stored, testing::HasSubstr(R"({"mission_type":10,)"));
  // A number in place of the mission list makes reading fail rather than yield an empty state.
  EXPECT_FALSE(read.Deserialize(R"({"missions_meta": 7})"));
}
}  // namespace
}  // namespace game
