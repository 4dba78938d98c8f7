#include <gmock/gmock.h>

#include "engine/text/TextRenderer.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/session/GameManager.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "levels/dialogs/PrelevelBoosterButton.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "shop/list/ShopDialog.h"
#include "social/inbox/InboxDialog.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
using enum InventoryType;

class DialogsBeforeALevel : public testing::Test {
 protected:
  static int Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }
  static void Give(InventoryType type, int amount) { InventoryService::Instance().SetItemAmount(type, amount); }
  static void UseLives(int count) {
    while (count-- > 0) EXPECT_TRUE(LifeService::Instance().TryUseLife());
  }
  void PlayFromHome() {
    PrelevelDialog::Open(0);
    game.TapInDialog("Content/Play");
    game.RunUntilSceneIsOpen();
  }
  void Lose() {
    game.Run(0.5);
    GameplayUIService::Instance().TryShowPauseDialog();
    game.TapInDialog("Content/Home");
    game.TapInDialog("Content/Quit");
    ASSERT_TRUE(game.TopDialog<LevelLostDialog>());
  }
  static bool IsPlaying() { return GameManager::Find() && GameManager::Instance().State() == GameState::Playing; }

  HeadlessGame game{{.Level = 12}};
};

TEST_F(DialogsBeforeALevel, TellWhatTheCrateAtHomePays) {
  PrelevelDialog::Open(0);
  SceneObject& dialog = DialogService::Instance().CurrentDialog()->Object();
  EXPECT_FALSE(dialog.Find("Content/Tag1/CoinRewardTag")) << "an ordinary level pays no coins";
  game.TapInDialog("Content/Close");

  ApplicationStateService::Instance().LastShownCrateData->CrateType = HomePageCrateType::PackIntroduction;
  PrelevelDialog::Open(0);
  EXPECT_EQ(game.TextInDialog("Content/Tag1/CoinRewardTag/Amount"), "+50");
}

TEST_F(DialogsBeforeALevel, SellLivesAfterFiveLosses) {
  Give(Coin, 100);
  PlayFromHome();
  for (int lives = 4; lives > 0; --lives) {
    ASSERT_EQ(Owned(Life), lives);
    Lose();
    game.TapInDialog("Content/TryAgain");
  }
  Lose();
  game.TapInDialog("Content/TryAgain");
  ASSERT_TRUE(game.TopDialog<OutOfLivesDialog>());
  EXPECT_EQ(game.TextInDialog("Content/Title/Text"), "Out of lives!");
  EXPECT_EQ(game.TextInDialog("Content/Lives/Heart/Amount"), "0");
  game.PressBack();
  game.TapInDialog("Content/TryAgain");
  game.TapInDialog("Content/Refill");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(Owned(Coin), 0);
  EXPECT_EQ(Owned(Life), 4) << "five, and one was used at once";
}

TEST_F(DialogsBeforeALevel, LeadWhoCannotPayToTheShopAndBack) {
  UseLives(5);
  Give(Coin, 99);
  PrelevelDialog::Open(0);
  game.TapInDialog("Content/Play");
  game.TapInDialog("Content/Refill");
  ASSERT_TRUE(game.TopDialog<ShopDialog>());
  game.TapInDialog("Content/Top/Close");
  EXPECT_TRUE(game.TopDialog<OutOfLivesDialog>());
  EXPECT_EQ(Owned(Coin), 99);
  game.TapInDialog("Content/Close");
  EXPECT_TRUE(game.TopDialog<PrelevelDialog>()) << "still there, for when a life has come back";
}

TEST_F(DialogsBeforeALevel, SellNothingToWhomAllLivesHaveComeBackMeanwhile) {
  UseLives(1);
  Give(Coin, 100);
  OutOfLivesDialog::Open(ShownFromType::LifePanel);
  Give(Life, 5);
  game.TapInDialog("Content/Refill");
  EXPECT_EQ(Owned(Coin), 100);
}

TEST_F(DialogsBeforeALevel, TakeOnlyMissingLivesFromTheInbox) {
  UseLives(2);
  InboxService::Instance().AddInboxLife(7, InboxSourceType{}, "", 0);
  OutOfLivesDialog::Open(ShownFromType::LifePanel);
  game.TapInDialog("Content/FreeLives");
  EXPECT_TRUE(game.TopDialog<InboxDialog>()) << "at home he chooses them himself";
  game.TapInDialog("Content/Close");

  PlayFromHome();
  bool isRefilled = false;
  OutOfLivesDialog::Open(ShownFromType::LifePanel, {&game.Root(), [&] { isRefilled = true; }});
  EXPECT_EQ(game.TextInDialog("Content/FreeLives/Face/Label/Amount"), "5") << "he has no room for more";
  game.TapInDialog("Content/FreeLives");
  EXPECT_EQ(Owned(Life), 5);
  EXPECT_EQ(InboxService::Instance().GetCount(), 4);
  EXPECT_TRUE(isRefilled);
}

TEST_F(DialogsBeforeALevel, TakeAChosenBoosterAlongOnce) {
  Give(LightningBooster, 3);
  PrelevelDialog::Open(0);
  game.TapInDialog("Content/Time");
  EXPECT_TRUE(game.TopDialog<PrelevelDialog>()) << "not before level 13";
  game.TapInDialog("Content/Lightning");
  game.TapInDialog("Content/Play");
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(Owned(LightningBooster), 2);
  Lose();
  game.TapInDialog("Content/TryAgain");
  game.Run(1);
  EXPECT_EQ(Owned(LightningBooster), 2) << "the next try asks anew";
  Lose();
  game.TapInDialog("Content/Lightning");
  game.TapInDialog("Content/TryAgain");
  game.Run(1);
  EXPECT_EQ(Owned(LightningBooster), 1);
}

TEST_F(DialogsBeforeALevel, SpendNothingWhereABoosterIsFree) {
  InventoryService::Instance().SetCurrentLevel(13);
  Give(TimeBooster, 1);
  Give(LightningBooster, 1);
  InventoryService::Instance().AddItemAmount(UnlimitedLightningBooster, 5);
  PrelevelDialog::Open(0);
  const auto* dialog = DialogService::Instance().GetOpenedTopDialog<PrelevelDialog>();
  game.TapInDialog("Content/Time");
  game.TapInDialog("Content/Lightning");
  EXPECT_FALSE(dialog->LightningPrelevelButton().IsSelected());
  game.Run(5);
  game.TapInDialog("Content/Lightning");
  EXPECT_TRUE(dialog->LightningPrelevelButton().IsSelected()) << "its free time is over";
  game.TapInDialog("Content/Play");
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(Owned(TimeBooster), 1) << "a present of this level";
  EXPECT_EQ(Owned(LightningBooster), 0);
}

TEST_F(DialogsBeforeALevel, SellABoosterThatIsChosenOnlyByAnotherTap) {
  Give(LightningBooster, 0);
  Give(Coin, 120);
  PrelevelDialog::Open(0);
  game.TapInDialog("Content/Lightning");
  ASSERT_TRUE(game.TopDialog<BuyBoosterDialog>());
  game.TapInDialog("Content/Buy");
  EXPECT_EQ(Owned(Coin), 0);
  ASSERT_TRUE(game.TopDialog<PrelevelDialog>());
  const auto& button = DialogService::Instance().GetOpenedTopDialog<PrelevelDialog>()->LightningPrelevelButton();
  EXPECT_EQ(game.TextInDialog("Content/Lightning/Face/Count/Text"), "3");
  EXPECT_FALSE(button.IsSelected());
  game.TapInDialog("Content/Lightning");
  EXPECT_TRUE(button.IsSelected());
}

TEST_F(DialogsBeforeALevel, SellABoosterInTheLevel) {
  PlayFromHome();
  Give(MagnetBooster, 0);
  Give(Coin, 290);
  auto& panel = GameplayUIService::Instance().BottomPanel();
  panel.UpdateBoosterCounts();
  SceneObject& magnet = *panel.Object().Find("Boosters/InGameBoosters/Magnet");
  game.Run(2);
  game.Tap(magnet);
  ASSERT_TRUE(game.TopDialog<BuyBoosterDialog>());
  game.TapInDialog("Content/Buy");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(magnet.Find("Count/Text")->Get<TextRenderer>()->Text(), "3");
  game.Run(1);
  game.Tap(magnet);
  EXPECT_EQ(Owned(MagnetBooster), 2);
  EXPECT_TRUE(IsPlaying());
}

TEST_F(DialogsBeforeALevel, CountWhatHasComeWhileAnotherDialogWasOpen) {
  Give(LightningBooster, 0);
  PrelevelDialog::Open(0);
  game.Run(1);
  BuyBoosterDialog::Open(TimeBooster);
  Give(LightningBooster, 4);
  game.TapInDialog("Content/Close");
  game.Run(1);
  ASSERT_TRUE(game.TopDialog<PrelevelDialog>());
  EXPECT_EQ(game.TextInDialog("Content/Lightning/Face/Count/Text"), "4");
}
}  // namespace
}  // namespace game
