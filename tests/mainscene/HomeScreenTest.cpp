#include <gmock/gmock.h>

#include "database/dao/GeneralDao.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/settings/SettingsDialog.h"
#include "mainscene/toparea/LifePanel.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/DelayedRewardService.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "system/AudioService.h"
#include "tests/gameplay/LevelGame.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/QuitGameDialog.h"

namespace game {
namespace {
using testing::ElementsAre;

class HomeScreen : public testing::Test {
 protected:
  static SceneObject& At(const std::string& path) {
    SceneObject* found = MainSceneUI::Instance().Object().Find("Home/" + path);
    Assert(found, path);
    return *found;
  }
  static std::string TextAt(const std::string& path) { return At(path).Get<TextRenderer>()->Text(); }
  static std::string Lives() { return TextAt("TopPanel/Lives/Heart/Amount") + ", " + TextAt("TopPanel/Lives/Time"); }
  static std::string Coins() { return TextAt("TopPanel/Coins/Text"); }
  void PressPlay() {
    Game.Tap(At("PlayButton"));
    ASSERT_TRUE(HeadlessGame::TopDialog<PrelevelDialog>());
    Game.TapInDialog("Content/Play");
    Game.RunUntil([] { return GameManager::Find(); });
    Game.RunUntilSceneIsOpen();
    Game.Run(2);
  }
  void RunUntilHome() {
    Game.RunUntil([] { return MainSceneUI::Find(); });
    Game.RunUntilSceneIsOpen();
  }

  HeadlessGame Game{{.Level = 24}};
};

TEST_F(HomeScreen, LeadsIntoALevelAndFromAWonOneToTheNext) {
  for (const char* level : {"Level 24", "Level 25"}) {
    EXPECT_THAT(TextAt("PlayButton/Pivot/Button/Face/Text"), testing::EndsWith(level));
    LevelGame::Load({.Goals = {{'a', 3}}, .Others = {}});
    PressPlay();
    for (int i = 0; i < 3; ++i) {
      Game.Tap(LevelGame::FindInSight('a')->Object().Position());
      Game.Run(0.15);
    }
    Game.RunUntil([] { return HeadlessGame::TopDialog<LevelWonDialog>(); });
    Game.Run(3);
    Game.PressBack();
    RunUntilHome();
  }
  EXPECT_THAT(TextAt("PlayButton/Pivot/Button/Face/Text"), testing::EndsWith("Level 26"));
  EXPECT_EQ(Lives(), "5, Full");
}

TEST_F(HomeScreen, TakesTheLoserBackWithOneLifeLessAndLetsHimTryAgain) {
  GeneralDao::Instance().SetFreeEgoAsClaimed(0);
  PressPlay();
  GameTimerService::Instance().OverrideTimerData(100, 0.5f);
  for (int pages = 0; pages < 5 && !HeadlessGame::TopDialog<LevelLostDialog>(); ++pages) {
    Game.PressBack();
    Game.Run(1);
  }
  ASSERT_TRUE(HeadlessGame::TopDialog<LevelLostDialog>());
  Game.PressBack();
  RunUntilHome();
  EXPECT_THAT(Lives(), testing::StartsWith("4, 29:"));
  PressPlay();
  EXPECT_EQ(GameManager::Instance().State(), GameState::Playing);
}

TEST_F(HomeScreen, SellsLivesToWhoHasNoneAndThenTheLevelBegins) {
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 150);
  while (LifeService::Instance().TryUseLife()) Game.Run(1);
  EXPECT_THAT(Lives(), testing::StartsWith("0, 29:"));
  Game.Tap(At("PlayButton"));
  Game.TapInDialog("Content/Play");
  ASSERT_TRUE(HeadlessGame::TopDialog<OutOfLivesDialog>());
  Game.TapInDialog("Content/Refill");
  Game.RunUntil([] { return GameManager::Find(); });
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 4);
  EXPECT_EQ(InventoryService::Instance().Coins(), 50);
}

TEST_F(HomeScreen, SellsLivesAtTheirCounter) {
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 150);
  LifeService::Instance().TryUseLife();
  Game.Run(1);
  Game.Tap(At("TopPanel/Lives/Button"));
  ASSERT_TRUE(HeadlessGame::TopDialog<OutOfLivesDialog>());
  Game.TapInDialog("Content/Refill");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Lives(), "5, Full");
  EXPECT_EQ(Coins(), "50");
}

TEST_F(HomeScreen, TakesBackWhoLeavesALevel) {
  PressPlay();
  GameplayUIService::Instance().TryShowPauseDialog();
  Game.TapInDialog("Content/Home");
  Game.TapInDialog("Content/Quit");
  Game.PressBack();
  RunUntilHome();
  EXPECT_THAT(TextAt("PlayButton/Pivot/Button/Face/Text"), testing::EndsWith("Level 24"));
}

TEST_F(HomeScreen, CountsLivesByTheClock) {
  EXPECT_EQ(Lives(), "5, Full");
  for (int i = 0; i < 3; ++i) LifeService::Instance().TryUseLife();
  Game.Run(61);
  EXPECT_EQ(Lives(), "2, 28:59");
  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::minutes(29));
  Game.Run(1);
  EXPECT_EQ(Lives(), "3, 29:58");

  InventoryService::Instance().AddItemAmount(InventoryType::UnlimitedLife, 600);
  Game.Run(1.1);
  EXPECT_FALSE(At("TopPanel/Lives/Heart/Amount").IsActive());
  EXPECT_EQ(TextAt("TopPanel/Lives/Time"), "09:59");
}

// 100 coins in three pieces are 33, 33 and 34.
TEST_F(HomeScreen, CountsCoinsAsTheyLand) {
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1100);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Coin, 100);
  bool isOver = false;
  MainSceneUI::Instance().TopPanel().Coins().PlayCoinCollectSequence(Vec3(0), 100, 3,
                                                                     {&Game.Root(), [&] { isOver = true; }});
  std::vector<std::string> shown{Coins()};
  while (!isOver) {
    Game.Frame();
    if (Coins() != shown.back()) shown.push_back(Coins());
  }
  EXPECT_THAT(shown, ElementsAre("1,000", "1,033", "1,066", "1,100"));
}

TEST_F(HomeScreen, ADialogShowsCoinsThatItGrants) {
  SettingsDialog::Open();
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1100);
  bool isOver = false;
  auto& dialogs = DialogService::Instance();
  dialogs.ShowCoinPanel(Vec3(0), 3, 100, 2, 1.5f, {&Game.Root(), [&] { isOver = true; }});
  SceneObject& panel = *dialogs.DialogContainer().Find("Top/Coins");
  const auto text = [&] { return panel.Find("Text")->Get<TextRenderer>()->Text(); };
  const float rest = panel.LocalPosition().y;
  Game.Run(0.5);
  EXPECT_EQ(text(), "1,000");
  EXPECT_FLOAT_EQ(panel.LocalPosition().y, rest - 3);
  Game.RunUntil([&] { return text() == "1,100"; }, 3);
  Game.Run(1.4);
  EXPECT_FALSE(isOver);
  Game.Run(0.6);
  EXPECT_TRUE(isOver);
  EXPECT_FLOAT_EQ(panel.LocalPosition().y, rest);

  dialogs.ShowCoinPanelInstant(3);
  EXPECT_FLOAT_EQ(panel.LocalPosition().y, rest - 3);
  dialogs.CloseCurrentDialog(true);
  EXPECT_FLOAT_EQ(panel.LocalPosition().y, rest) << "with the dialog it goes at once";
}

TEST_F(HomeScreen, HeartsCountWhenTheyLandAndWhatDoesNotFitGoesToTheInbox) {
  LifeService::Instance().TryUseLife();
  Game.Run(1.1);
  auto& inbox = InboxService::Instance();
  inbox.AddInboxLife(2, InboxSourceType::Chest, "", 0);
  inbox.UpdateDelayedInboxLifeCount(2);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Life, 1);
  InventoryService::Instance().AddItemAmount(InventoryType::Life, 1);
  Game.Run(1);
  EXPECT_THAT(Lives(), testing::StartsWith("4, 29:")) << "not full while one still flies";
  MainSceneUI::Instance().TopPanel().Lives().PlayLifeCollectSequence(Vec3(0), 0, 3);
  Game.Run(1);
  EXPECT_EQ(Lives(), "5, Full");
  EXPECT_EQ(inbox.GetCount(), 2);

  for (const bool doFly : {true, false}) {
    inbox.UpdateDelayedInboxLifeCount(2);
    if (doFly) MainSceneUI::Instance().TopPanel().Lives().PlayLifeCollectSequence(Vec3(0), 0, 2);
    SceneManager::Instance().OpenMainScene();
    Game.RunUntilSceneIsOpen();
    EXPECT_EQ(inbox.GetCount(), 2) << "also when the player leaves while they fly, or before";
  }
}

TEST_F(HomeScreen, RewardsCountAlsoWhenTheirFlightIsCutShort) {
  SettingsDialog::Open();
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1100);
  bool isOver = false;
  DialogService::Instance().ShowCoinPanel(Vec3(0), 3, 100, 5, 1.5f, {&Game.Root(), [&] { isOver = true; }});
  Game.Run(1);
  EXPECT_EQ(Coins(), "1,000");
  Game.PressBack();
  Game.Frame();
  EXPECT_EQ(Coins(), "1,100");
  EXPECT_TRUE(isOver) << "a dialog may wait for it";

  LifeService::Instance().TryUseLife();
  InventoryService::Instance().AddItemAmount(InventoryType::Life, 1);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::Life, 1);
  auto& flight = RewardCollectAnimationController::Create();
  flight.InstantiateRewardDisplay({InventoryType::MaxLife, 8});
  EXPECT_EQ(LifeService::Instance().VisualLifeAmount(), 4);
  flight.PlayDisappearAnimation();
  EXPECT_EQ(LifeService::Instance().VisualLifeAmount(), 5) << "a longer row of hearts brings the hearts, too";

  InventoryService::Instance().AddItemAmount(InventoryType::UnlimitedLife, 3600);
  DelayedRewardService::Instance().IncreaseDelayedReward(InventoryType::UnlimitedLife, 3600);
  MainSceneUI::Instance().TopPanel().Lives().PlayLifeCollectSequence(Vec3(0), 3600, 0);
  Game.Run(0.2);
  EXPECT_TRUE(At("TopPanel/Lives/Heart/Amount").IsActive());
  SceneManager::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  EXPECT_FALSE(At("TopPanel/Lives/Heart/Amount").IsActive()) << "they are free";
}

TEST_F(HomeScreen, TheBackKeyDoesNothingBehindTheLoadingScreen) {
  SceneManager::Instance().OpenMainScene();
  Game.RunUntil([] { return !MainSceneUI::Find(); });
  Game.RunUntil([] { return MainSceneUI::Find(); });
  Game.PressBack();
  Game.RunUntilSceneIsOpen();
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST_F(HomeScreen, ADialogCanLiftTheTopPanelsAboveItself) {
  auto& panel = MainSceneUI::Instance().TopPanel();
  const auto& text = *At("TopPanel/Coins/Text").Get<TextRenderer>();
  const int order = text.Order();
  for (int i = 0; i < 2; ++i) panel.ChangeTopPanelSorting(true, 1000);
  EXPECT_EQ(std::pair(text.Layer(), text.Order()), std::pair(SortingLayer::Dialog, order + 1000));
  panel.ChangeTopPanelSorting(false, -1000);
  EXPECT_EQ(std::pair(text.Layer(), text.Order()), std::pair(SortingLayer::UI, order));
}

TEST_F(HomeScreen, SettingsHoldForTheDevice) {
  Game.Tap(At("TopPanel/Settings/Button"));
  ASSERT_TRUE(HeadlessGame::TopDialog<SettingsDialog>());
  Game.TapInDialog("Content/Toggles/Sound");
  EXPECT_FALSE(AudioService::Instance().SfxEnabled());
  Game.TapInDialog("Content/Toggles/Sound");
  EXPECT_TRUE(AudioService::Instance().SfxEnabled());
  EXPECT_TRUE(GeneralPreferences::NotificationsEnabled());
  Game.TapInDialog("Content/Toggles/Notification");
  EXPECT_FALSE(GeneralPreferences::NotificationsEnabled());
  Game.PressBack();
  Game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST_F(HomeScreen, TheBackKeyAsksBeforeTheGameEnds) {
  Game.PressBack();
  ASSERT_TRUE(HeadlessGame::TopDialog<QuitGameDialog>());
  Game.Run(1);
  Game.PressBack();
  Game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_TRUE(MainSceneUI::Find());
}

TEST_F(HomeScreen, HeldButtonsDoNothing) {
  auto& state = MainSceneStateService::Instance();
  auto first = state.HoldAllButtons(), second = state.HoldAllButtons();
  for (int holds = 2; holds > 0; --holds) {
    Game.Tap(At("PlayButton"));
    Game.Tap(At("TopPanel/Settings/Button"));
    Game.Run(0.5);
    EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
    EXPECT_FALSE(SceneManager::Instance().SceneChangeInProgress());
    (holds == 2 ? first : second).clear();
  }
  Game.Tap(At("TopPanel/Settings/Button"));
  EXPECT_TRUE(HeadlessGame::TopDialog<SettingsDialog>());
}
}  // namespace
}  // namespace game
