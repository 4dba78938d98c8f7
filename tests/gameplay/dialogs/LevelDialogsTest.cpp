#include <gmock/gmock.h>

#include <set>

#include "abtest/services/EgoAbService.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/input/Input.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/dialogs/EgoSpaceDialog.h"
#include "gameplay/dialogs/EgoTimeDialog.h"
#include "gameplay/dialogs/LevelLostDialog.h"
#include "gameplay/dialogs/LevelWonDialog.h"
#include "gameplay/dialogs/LevelWonLogoDialog.h"
#include "gameplay/dialogs/PauseDialog.h"
#include "gameplay/dialogs/QuitLevelDialog.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/offers/EgoCountService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/LevelDataService.h"
#include "levels/dialogs/BoosterUnlockedDialog.h"
#include "player/InventoryService.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/list/ShopEntryBase.h"
#include "shop/offers/SingleOfferService.h"
#include "startup/scenes/SceneManager.h"
#include "system/AudioService.h"
#include "tests/support/CoinShop.h"
#include "tests/support/HeadlessGame.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
// A level that is being played.
class DialogsOfALevel : public testing::Test {
 protected:
  explicit DialogsOfALevel(int level = 6) : game({.Level = level}) {
    if (!GameManager::Find()) {
      SceneManager::Instance().OpenGameplayScene();
      game.RunUntilSceneIsOpen();
    }
    InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1000);
    for (const int offer : {0, 1}) GeneralDao::Instance().SetFreeEgoAsClaimed(offer);
    game.Run(0.5);
  }

  void Tap(const std::string& path) { game.TapInDialog(path); }
  static std::string TextAt(const std::string& path) { return HeadlessGame::TextInDialog(path); }
  static GameState State() { return GameManager::Instance().State(); }
  static float TimeLeft() { return GameTimerService::Instance().GetRemainingTime(); }
  void LetTimeRunOut() {
    GameTimerService::Instance().OverrideTimerData(100, 0.5f);
    game.RunUntil([&] { return game.TopDialog<EgoTimeDialog>(); }, 5);
  }

  HeadlessGame game;
};

TEST_F(DialogsOfALevel, PauseItAndLeaveItOnlyAfterAWarning) {
  game.Tap(GameplayUIService::Instance().TopPanel().GetSettingsButtonPosition());
  game.Run(0.1);
  ASSERT_TRUE(game.TopDialog<PauseDialog>());
  const float time = TimeLeft();
  Tap("Content/Toggles/Sound");
  EXPECT_FALSE(AudioService::Instance().SfxEnabled());
  Tap("Content/Resume");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_NEAR(TimeLeft(), time, 0.15f) << "time stood still";

  GameplayUIService::Instance().TryShowPauseDialog();
  Tap("Content/Home");
  ASSERT_TRUE(game.TopDialog<QuitLevelDialog>());
  game.PressBack();
  game.Run(0.1);
  EXPECT_EQ(State(), GameState::Playing) << "the back key stays";

  GameplayUIService::Instance().TryShowPauseDialog();
  Tap("Content/Home");
  Tap("Content/Quit");
  EXPECT_EQ(State(), GameState::Lost);
  ASSERT_TRUE(game.TopDialog<LevelLostDialog>());
  game.Sounds();
  Tap("Content/TryAgain");
  game.Run(0.5);
  EXPECT_THAT(game.Sounds(), testing::Contains("gameplay_1")) << "the music begins anew";
  EXPECT_EQ(State(), GameState::Playing);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_TRUE(GoalService::Instance().DoesRemainingGoalExist());
}

TEST_F(DialogsOfALevel, SellTimeAtARisingPrice) {
  const auto coins = [] { return InventoryService::Instance().Coins(); };
  LetTimeRunOut();
  EXPECT_EQ(State(), GameState::TimeOffer);
  game.Tap(*game.TopDialog<EgoTimeDialog>()->Object().Find("Content/Buy/Button"));
  EXPECT_EQ(coins(), 1000) << "a tap that was meant for the board buys nothing";
  EXPECT_THAT(TextAt("Content/Offer/Single/Time"), testing::HasSubstr("60"));
  EgoAbService::Instance().Initialize(
      R"({"costs": [900], "time-space-interaction": true, "space-ego-time-offer": 0})");  // the dialog says 100
  Tap("Content/Buy/Button");
  EXPECT_EQ(coins(), 900);
  EXPECT_EQ(State(), GameState::Playing);
  game.Run(3.9);
  EXPECT_NEAR(TimeLeft(), 60, 0.5f) << "brought by a clock, for which the level waits";

  LetTimeRunOut();
  EXPECT_EQ(TextAt("Content/Offer/Multiple/Count/Text"), "3");
  EXPECT_THAT(TextAt("Content/Buy/Cost"), testing::HasSubstr("200"));
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 199);
  CoinShop& shop = CoinShop::Open(0);
  Tap("Content/Buy/Button");
  EXPECT_TRUE(game.TopDialog<EgoTimeDialog>()) << "too dear, and still there";
  shop.Coins = 1;
  Tap("Content/Buy/Button");
  EXPECT_THAT(shop.Visits, testing::ElementsAre(ShopTrigger::TimeEGO, ShopTrigger::TimeEGO));
  EXPECT_EQ(coins(), 0);
  EXPECT_EQ(State(), GameState::Playing) << "with the coin that he lacked";
  game.Run(3.9);

  LetTimeRunOut();
  Tap("Close");
  EXPECT_EQ(State(), GameState::TimeOffer) << "first it tells what will be lost";
  const Vec3 close = game.TopDialog<EgoTimeDialog>()->Object().Find("Close")->Position();
  Tap("Close");
  game.Tap(close);
  EXPECT_EQ(State(), GameState::Lost);
  EXPECT_TRUE(game.TopDialog<LevelLostDialog>()) << "a double tap does not lead home";
  Tap("Content/TryAgain");
  EXPECT_EQ(EgoService::Instance().GetTimeOfferCost(), 900) << "another try begins with the first of the new prices";
}

// The button of the message lies above the one that buys more time. X and the back key would give the level up, because
// the player has declined once before.
struct WithTwoFingers : DialogsOfALevel, testing::WithParamInterface<bool> {};  // whether the second one lies on X
INSTANTIATE_TEST_SUITE_P(, WithTwoFingers, testing::Bool());
TEST_P(WithTwoFingers, WhoClosesTheMessageOfAPurchaseBuysTimeOnce) {
  SingleOfferService::Instance().TrySetupStarterOffer();
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 0);
  LetTimeRunOut();
  Tap("Close");
  game.Run(1);
  SceneObject& offer = game.TopDialog<EgoTimeDialog>()->Object();
  game.Tap(*offer.GetInTree<ShopEntryBase>()->Object().Find("Buy"));
  game.RunUntil([&] { return game.TopDialog<PurchaseResultDialog>(); });
  game.Run(1);
  const int coins = InventoryService::Instance().Coins();
  const Vec3 button = game.TopDialog<PurchaseResultDialog>()->Object().Find("Content/Continue")->Position();
  const Vec3 second = GetParam() ? offer.Find("Close")->Position() : button;
  for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen(button));
    Input::Instance().Feed(2, phase, Camera::Main()->WorldToScreen(second));
    if (phase == TouchPhase::Ended && !GetParam()) Input::Instance().Feed(Key::Back);
    game.Frame();
  }
  game.Run(1);
  EXPECT_EQ(State(), GameState::Playing);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(InventoryService::Instance().Coins(), coins - 100);
}

TEST_F(DialogsOfALevel, KeepTheirCloseButtonInSightWhenThePhoneIsUnfolded) {
  const std::function<void()> dialogs[] = {
      [] { GameplayUIService::Instance().ShowEgoTimeDialog({}, {}); },
      [] { GameplayUIService::Instance().ShowEgoSpaceDialog({}, {}); },
      [] { LevelLostDialog::Open(); },
  };
  for (const auto& open : dialogs) {
    Screen::Instance().SetSize(450, 1050);
    open();
    game.Run(1.5);
    Screen::Instance().SetSize(720, 960);
    game.Run(0.5);
    const Vec3 place = DialogService::Instance().CurrentDialog()->Object().Find("Close")->Position();
    EXPECT_LT(glm::distance(place, GameplayUIService::Instance().TopPanel().GetSettingsButtonPosition()), 0.01f);
    DialogService::Instance().CloseCurrentDialog(true);
  }
}

TEST_F(DialogsOfALevel, GiveTheFirstTimeAway) {
  GeneralDao::Instance().SetValue("free_ego_0", false);
  LetTimeRunOut();
  SceneObject& dialog = game.TopDialog<EgoTimeDialog>()->Object();
  game.Run(1.1);
  game.PressBack();
  EXPECT_FALSE(dialog.Find("Close")->IsActive()) << "nobody declines a present";
  EXPECT_FALSE(dialog.Find("Content/Buy")->IsActive());
  Tap("Content/Free/Button");
  EXPECT_EQ(State(), GameState::Playing);
  EXPECT_EQ(InventoryService::Instance().Coins(), 1000);
  game.Run(3.9);
  EXPECT_NEAR(TimeLeft(), 60, 0.5f);
  LetTimeRunOut();
  EXPECT_THAT(TextAt("Content/Buy/Cost"), testing::HasSubstr("100"));
}

TEST_F(DialogsOfALevel, OfferMoreTimeToWhoOftenDeclined) {
  for (const int seconds : {60, 60, 120}) {
    EXPECT_EQ(EgoService::Instance().GetTimeOfferExtraTime(), seconds);
    LetTimeRunOut();
    for (const char* button : {"Close", "Close", "Content/TryAgain"}) Tap(button);
  }
  EgoCountService::Instance().TryIncreaseTimeEgoCount();
  EXPECT_EQ(EgoCountService::Instance().TimeEgoCount(), 3) << "one at the very start of a level does not count";
  LetTimeRunOut();
  Tap("Content/Buy/Button");
  EXPECT_EQ(GameTimerService::Instance().GetExpectedTime(), 180);
  EXPECT_THAT(GameplayAnalyticsService::Instance().GetEgoData().Text(), testing::HasSubstr(R"("duration":180)"));
}

TEST_F(DialogsOfALevel, SweepAFullTrayClean) {
  std::set<int> types;
  const auto all = GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1);
  for (MatchItem* item : all)
    if (types.size() < 7 && types.insert(item->ItemType()).second) item->TrySelect();
  ASSERT_EQ(types.size(), 7u);
  game.RunUntil([&] { return game.TopDialog<EgoSpaceDialog>(); }, 5);
  EXPECT_EQ(State(), GameState::SpaceOffer);
  const int onBoard = GameplayBoardService::Instance().GetMatchItemCount();
  Tap("Content/Buy/Button");
  EXPECT_EQ(State(), GameState::Playing);
  game.Run(4);
  EXPECT_EQ(MatchService::Instance().GetEmptySpaceCount(), 7);
  EXPECT_EQ(GameplayBoardService::Instance().GetMatchItemCount(), onBoard + 7);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

void CollectGoals() {
  for (MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::Goals, 1))
    item->UpdateGoalState(false);
  GameManager::Instance().OnItemRepositionSequenceCompleted();
}

TEST_F(DialogsOfALevel, CelebrateAndLeadHome) {
  GameTimerService::Instance().OverrideTimerData(100, 83);
  CollectGoals();
  EXPECT_EQ(State(), GameState::Won);
  game.RunUntil([&] { return game.TopDialog<LevelWonLogoDialog>(); }, 2);
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<LevelWonLogoDialog>());
  game.RunUntil([&] { return game.TopDialog<LevelWonDialog>(); }, 3);
  EXPECT_EQ(TextAt("Content/Card/Time/Amount"), "1:23");
  Tap("Content/Card/Continue");
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 7);
  // There is a new booster from level 7 on. The crate has its turn before it.
  game.RunUntil([&] { return game.TopDialog<BoosterUnlockedDialog>(); }, 10);
  game.PressBack();
  EXPECT_TRUE(game.TopDialog<BoosterUnlockedDialog>());
  Tap("Content/Continue");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST_F(DialogsOfALevel, GiveWayToAWinThatCameMeanwhile) {
  GameplayUIService::Instance().TryShowPauseDialog();
  Tap("Content/Home");
  ASSERT_TRUE(game.TopDialog<QuitLevelDialog>());
  CollectGoals();
  EXPECT_EQ(State(), GameState::Won);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog()) << "nobody gives up what he has won";
}

TEST_F(DialogsOfALevel, LoseNothingWhileTheLastGoalsVanish) {
  GameplayUIService::Instance().TryShowPauseDialog();
  Tap("Content/Home");
  for (MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::Goals, 1))
    item->UpdateGoalState(false);
  for (int i = 0; i < 4 && game.TopDialog<QuitLevelDialog>(); ++i) Tap("Content/Quit");  // it warns him first
  EXPECT_EQ(State(), GameState::Won);
}

// A phone may end any game that sleeps. That only counts as giving up while the level is being played.
TEST_F(DialogsOfALevel, AreNoPlaceToGiveUp) {
  const auto& wasKilled = UserPropertiesDao::Instance().LastSessionKilledOnGameplay;
  const auto sleep = [](bool sleeps) { Engine::Instance().Paused(sleeps); };
  GameTimerService::Instance().OverrideTimerData(100, 83);
  sleep(true);
  EXPECT_TRUE(wasKilled());
  sleep(false);
  EXPECT_FALSE(wasKilled());
  CollectGoals();
  ASSERT_EQ(State(), GameState::Won);
  sleep(true);
  EXPECT_FALSE(wasKilled()) << "the level is won";
}

class DialogsOfTheFirstLevel : public DialogsOfALevel {
 protected:
  DialogsOfTheFirstLevel() : DialogsOfALevel(1) {}
};
TEST_F(DialogsOfTheFirstLevel, LeadIntoTheSecond) {
  CollectGoals();
  game.RunUntil([&] { return game.TopDialog<LevelWonDialog>(); }, 6);
  Tap("Content/Card/Continue");
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::GameplayScene);
  EXPECT_EQ(LevelDataService::Instance().LoadedLevelIndex(), 2);
}
}  // namespace
}  // namespace game
