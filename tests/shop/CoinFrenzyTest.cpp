// The coin machine: stars fill it, who buys it gets the coins of all full steps, and nothing is lost at its end.
#include <gmock/gmock.h>

#include "backend/GameBackendService.h"
#include "backend/PriorityCommandService.h"
#include "engine/desk/DeskDevice.h"
#include "engine/desk/DeskStore.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "mainscene/settings/SettingsDialog.h"
#include "player/GameLogicCallbackService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "protocol/Messages.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/frenzy/CoinFrenzyCommands.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "tests/shop/CoinMachine.h"
#include "tests/support/PowerCut.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using enum CoinFrenzyOfferState;

CoinFrenzyService& Frenzy() {
  return CoinFrenzyService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}

// Nobody has told the time since the game woke up.
void WakeWithoutNetwork(HeadlessGame& game) {
  DeskDevice::Instance().SetNetwork(Reachability::None);
  game.Engine().NotifyPause(true);
  game.Frame();
  game.Engine().NotifyPause(false);
  game.Frame();
}

// Three steps, with 100, 200 and 300 coins.
const std::string Offer = R"({"block_special_offer": true, "segment_data": {
  "product_id": "net.tarvogames.morvik.coinfrenzy_10", "progressive_offer_content": [
    {"target": 3, "rewards": [{"reward_type": 2, "amount": 100}]},
    {"target": 6, "rewards": [{"reward_type": 2, "amount": 200}]},
    {"target": 9, "rewards": [{"reward_type": 2, "amount": 300}]}]}})";

struct Moment {
  const char* Name;
  CoinFrenzyOfferState State;
  int Stars = 0;
  int64_t SecondsLeft = 100;
  bool IsBought = false, IsNew = false;
  int Level = 23;
};
class CoinFrenzyMoment : public testing::TestWithParam<Moment> {};
TEST_P(CoinFrenzyMoment, HasItsState) {
  const Moment& moment = GetParam();
  ServiceWorld world;
  InventoryService::Instance().SetCurrentLevel(moment.Level);
  CoinFrenzyOfferDao::Instance().InsertEntity(std::make_shared<CoinFrenzyOfferEntity>(CoinFrenzyOfferEntity{
      .Id = 21, .StartTime = 1, .FinishTime = ServiceWorld::Start + moment.SecondsLeft, .Data = StoredJson(Offer)}));
  CoinFrenzyMetaDao::Instance().InsertEntity(std::make_shared<CoinFrenzyMetaEntity>(CoinFrenzyMetaEntity{
      .Id = 21, .Progress = moment.Stars, .IsPurchased = moment.IsBought, .IsWaitingForTutorial = moment.IsNew}));
  Frenzy().Initialize();
  EXPECT_EQ(Frenzy().GetState(), moment.State);
  EXPECT_TRUE(Frenzy().IsSpecialOfferBlocked());
}
INSTANTIATE_TEST_SUITE_P(Shop, CoinFrenzyMoment,
                         testing::Values(Moment{"TheLevelIsTooLow", WaitingForLevelRequirement, 0, 100, false, false,
                                                22},
                                         Moment{"HeMustLearnItFirst", WaitingForTutorial, 0, 100, false, true},
                                         Moment{"StarsCount", Playing, 8}, Moment{"AllStepsAreFull", Completed, 9},
                                         Moment{"SoMuchWaitsThatHeMayStillBuy", WaitingForClaim, 6, 0},
                                         Moment{"TooLittleWaits", WaitingForFinish, 5, 0},
                                         Moment{"HeHasBoughtIt", WaitingForClaim, 0, 0, true},
                                         Moment{"ItsLessonIsTooLate", WaitingForFinish, 0, 0, false, true}),
                         [](const auto& info) { return info.param.Name; });

// The machine's button waits for the price of what the server sells now.
TEST(CoinFrenzy, CanBeBoughtWhenItsPriceChangesWhileItRuns) {
  ServiceWorld world;
  const auto arrive = [](const std::string& data) {
    CoinFrenzyOfferDao::Instance().UpdateEntity(std::make_shared<CoinFrenzyOfferEntity>(CoinFrenzyOfferEntity{
        .Id = 21, .StartTime = 1, .FinishTime = ServiceWorld::Start + 100, .Data = StoredJson(data)}));
  };
  InventoryService::Instance().SetCurrentLevel(23);
  CoinFrenzyMetaDao::Instance().InsertEntity(std::make_shared<CoinFrenzyMetaEntity>(CoinFrenzyMetaEntity{.Id = 21}));
  arrive(Offer);
  Frenzy().Initialize();
  std::string changed = Offer;
  changed.replace(changed.find("_10"), 3, "_20");
  arrive(changed);
  Frenzy().OnOffersReceived();
  EXPECT_THAT(OnDemandOfferSaleData::Instance().QueriedProductsIds(), testing::Contains(testing::HasSubstr("_20")));
}

void WinLevel(int stars) {
  auto& levels = GameLogicCallbackService::Instance();
  levels.Tell(&IGameLogicListener::OnLevelStart);
  levels.Tell(&IGameLogicListener::OnLevelWon, stars);
  levels.Tell(&IGameLogicListener::OnLevelEnd);
}

TEST(CoinFrenzy, FromTheFirstStarToTheLastCoin) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  DeskStore::Instance().SetOpen(false);  // when the game first asks for the price
  MeetCoinMachine(game);
  ASSERT_EQ(Frenzy().GetState(), Playing);

  // The first full step shows itself. Its lock stays closed until he buys.
  WinLevel(3);
  game.RunUntil([] { return HeadlessGame::TopDialog<CoinFrenzyInfoDialog>(); });
  DeskStore::Instance().SetOpen(true);
  game.Run(6);
  const int before = Coins();
  game.TapInDialog("Content/Steps/Rows/CoinFrenzyMissionEntry/Card");
  EXPECT_EQ(Coins(), before);
  DialogFlowTask::Register(MainSceneFlowTaskOrder::ReviewDialog, [] { SettingsDialog::Open(); });
  game.TapInDialog("Content/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  game.TapInDialog("Content/Continue");

  // It opens again, before any other popup, and pays.
  game.RunUntil([] { return DialogService::Instance().IsAnyActiveDialog(); });
  ASSERT_TRUE(HeadlessGame::TopDialog<CoinFrenzyInfoDialog>());
  game.Run(3);
  game.TapInDialog("Content/Steps/Rows/CoinFrenzyMissionEntry/Card");
  EXPECT_EQ(Coins(), before + 50);
  game.TapInDialog("Content/Steps/Rows/CoinFrenzyMissionEntry/Card");
  EXPECT_EQ(Coins(), before + 50) << "once";
  game.TapInDialog("Content/Close");
  game.RunUntil([] { return HeadlessGame::TopDialog<RewardDialogBase>(); });
  game.TapInDialog("Touch");
  game.RunUntil([] { return HeadlessGame::TopDialog<SettingsDialog>(); });
  EXPECT_EQ(Frenzy().GetState(), Playing);
}

// Another phone of the player was faster, and an answer gets lost on the way: what he has bought stays bought, and no
// step pays twice.
TEST(CoinFrenzy, BothSidesAgreeInTheEnd) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  server.Next({.Status = 0}, 2, pb::SET_COIN_FRENZY_INFO_MSG);
  const auto meta = Frenzy().CurrentMeta();
  meta->Progress = 9;
  Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
  const int before = Coins();
  Frenzy().ClaimStep(0);
  game.Run(30);
  Frenzy().AskForInfo();
  game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });
  EXPECT_TRUE(Frenzy().IsPurchased());
  EXPECT_TRUE(Frenzy().IsStepClaimed(0));
  EXPECT_EQ(Frenzy().Progress(), 9);
  EXPECT_THAT(Frenzy().ClaimStep(0), testing::IsEmpty());
  EXPECT_EQ(Coins(), before + 50);
}

// The player buys it and claims a step without a network, and plays on with another phone: the coins are gone, and wait for him
// again.
TEST(CoinFrenzy, APrizeThatAnotherPhoneHasTakenBackCanBeClaimedAgain) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Frenzy().CurrentMeta()->Progress = 9;
  Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
  const int before = Coins();
  Frenzy().ClaimStep(0);
  EXPECT_EQ(Coins(), before + 50);
  server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_booster1(7); });
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  GameBackendService::Instance().Ping();
  game.RunUntil([] { return !Frenzy().IsStepClaimed(0); });
  EXPECT_EQ(Coins(), before);
  EXPECT_TRUE(Frenzy().IsPurchased());
  Frenzy().ClaimStep(0);
  EXPECT_EQ(Coins(), before + 50);
}

// The machine's time is over, and it holds too little to be sold. It cannot end before the server has said how far the
// player is.
TEST(CoinFrenzy, TheServerIsAskedForItsLastWord) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Frenzy().OnLevelWon(1);
  PriorityCommandService::Instance().OnFullSyncSent();
  PriorityCommandService::Instance().OnFullSyncEnded(true);
  CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId())->FinishTime = 1;
  ASSERT_EQ(Frenzy().GetState(), WaitingForFinish);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  Frenzy().OnMainSceneInitialize();
  game.RunUntil([] { return !SetCoinFrenzyInfoCommand::IsInDoubt(Frenzy().CurrentOfferId()); });
}

// He has bought it on one phone, and the other one takes it for unbought when its time is over and the next one runs.
TEST(CoinFrenzy, APhoneThatMissedThePurchaseEndsItOnNone) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  const CoinFrenzyMetaEntity other = *Frenzy().CurrentMeta();
  Frenzy().CurrentMeta()->Progress = 9;
  Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
  game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });
  const CoinFrenzyMetaEntity first = *Frenzy().CurrentMeta();

  auto& offers = CoinFrenzyOfferDao::Instance();
  const auto offer = offers.FindByPrimaryKey(Frenzy().CurrentOfferId());
  const auto next = std::make_shared<CoinFrenzyOfferEntity>(*offer);
  next->Id = offer->Id + 1;
  offers.InsertEntity(next);
  offer->FinishTime = 1;
  for (const auto& phone : {other, first}) {
    CoinFrenzyMetaDao::Instance().UpdateEntity(std::make_shared<CoinFrenzyMetaEntity>(phone));
    Frenzy().OnFullSync();
    Frenzy().OnMainSceneInitialize();
    Frenzy().OnOffersReceived();
    game.Run(5);
    EXPECT_EQ(Frenzy().CurrentOfferId(), offer->Id);
    EXPECT_EQ(Frenzy().GetState(), WaitingForClaim);
  }
}

// The network fails before the server hears of the purchase, and he opens the other phone first.
TEST(CoinFrenzy, APurchaseReopensWhatAnotherPhoneHasEnded) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  const CoinFrenzyMetaEntity first = *Frenzy().CurrentMeta();
  Frenzy().FinishOffer();
  game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });
  CoinFrenzyMetaDao::Instance().UpdateEntity(std::make_shared<CoinFrenzyMetaEntity>(first));
  Frenzy().CurrentMeta()->Progress = 9;
  Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
  game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });
  EXPECT_THAT(Frenzy().ClaimAllSteps(), testing::Not(testing::IsEmpty()));
  EXPECT_EQ(Frenzy().GetState(), Playing);
}

TEST(CoinFrenzy, ItsTileStandsInItsColumnWithoutANetwork) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  Scenes::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_TRUE(MenuDisplayService::Instance().FindDisplay(DisplayType::CoinFrenzy)->Active());
}

TEST(CoinFrenzy, AClockThatIsAheadDoesNotEndIt) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(3);
  WakeWithoutNetwork(game);
  const auto offer = CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId());
  const int64_t end = std::exchange(offer->FinishTime, 1);
  ASSERT_EQ(Frenzy().GetState(), WaitingForFinish);
  Frenzy().OnMainSceneInitialize();
  game.Tap(MenuDisplayService::Instance().FindDisplay(DisplayType::CoinFrenzy)->Object());
  Frenzy().OnInfoDialogClosed();
  offer->FinishTime = end;
  EXPECT_EQ(Frenzy().GetState(), Playing);
}

// It ends while the player is on a train.
TEST(CoinFrenzy, ItsEndOpensItOnceAndOnlyWhenItIsSure) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  const auto opensAtHome = [&] {
    Scenes::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    game.Run(1);  // the server says once more how long it runs
    CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId())->FinishTime = 1;
    GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnLevelEnd);
    game.Run(3);
    auto* dialog = HeadlessGame::TopDialog<CoinFrenzyInfoDialog>();
    if (dialog) dialog->Close();
    return bool(dialog);
  };
  Frenzy().CurrentMeta()->Progress = 30;
  WakeWithoutNetwork(game);
  EXPECT_FALSE(opensAtHome());
  EXPECT_EQ(Frenzy().GetState(), WaitingForClaim);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  GameBackendService::Instance().Ping();
  game.Run(1);
  EXPECT_TRUE(opensAtHome());
  EXPECT_EQ(Frenzy().GetState(), Finished) << "it does not open again";
}

// Its time runs out while he looks at it. Only what he has reached can still pay.
TEST(CoinFrenzy, ItsLastChancePromisesWhatItBrings) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  Frenzy().CurrentMeta()->Progress = 30;
  CoinFrenzyInfoDialog::Open({.Place = {ShopType::OfferDialog, ShopTrigger::OfferDisplay}});
  const auto promised = [] { return HeadlessGame::TextInDialog("Content/Info"); };
  const auto* badge = HeadlessGame::TopDialog<CoinFrenzyInfoDialog>()->Object().Find("Content/Badge");
  EXPECT_THAT(promised(), testing::HasSubstr("2,500"));
  EXPECT_TRUE(badge->IsActive());
  CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId())->FinishTime = 1;
  game.Run(2);
  EXPECT_THAT(promised(), testing::HasSubstr("550"));
  EXPECT_FALSE(badge->IsActive()) << "five times the value of its price";
}

// The player has bought the machine, and goes on with a new phone when its time is over.
TEST(CoinFrenzy, ANewPhonePaysWhatTheOldOneHasReached) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  const int64_t id = Frenzy().CurrentOfferId();
  Frenzy().CurrentMeta()->Progress = 9;
  Frenzy().OnPurchaseCompleted(id);
  game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });

  CoinFrenzyMetaDao::Instance().RemoveEntry(int(id));
  const auto offer = CoinFrenzyOfferDao::Instance().FindByPrimaryKey(id);
  offer->FinishTime = 1;
  CoinFrenzyOfferDao::Instance().UpdateEntity(offer);
  Frenzy().OnOffersReceived();
  ASSERT_EQ(Frenzy().GetState(), NotAvailable);
  Frenzy().OnFullSync();
  game.RunUntil([] { return Frenzy().GetState() == WaitingForClaim; });
  EXPECT_THAT(Frenzy().ClaimAllSteps(), testing::Not(testing::IsEmpty()));
}

// The server remembers what he has claimed, and his phone must not forget the coins.
TEST(CoinFrenzy, ALossOfPowerTakesNoneOfItsCoins) {
  CoinMachineServer server;
  const FreshFolder data, left;
  int paid = 0;
  {
    PowerCut power(data, left);
    HeadlessGame game({.Level = 30, .Data = data, .Files = server.Settings()});
    MeetCoinMachine(game);
    game.Run(2);
    Frenzy().CurrentMeta()->Progress = 9;
    Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
    game.RunUntil([] { return !Frenzy().CurrentMeta()->IsUntold; });
    const int before = Coins();
    Frenzy().ClaimAllSteps();
    EXPECT_GT(paid = Coins(), before);
    game.Run(1);
    power.Happens();
  }
  HeadlessGame game({.Data = left, .Files = server.Settings()});
  game.Run(5);
  EXPECT_EQ(Coins(), paid);
}

// The machine ends while the player pays, and no step is full: he gets what such a price usually brings, and sees it.
TEST(CoinFrenzy, WhoPaysTooLateSeesWhatHeGetsInstead) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);
  LifeService::Instance().TryUseLife();
  const int before = Coins();
  DeskStore::Instance().Next({.Seconds = 3});
  const auto withLives = Frenzy().TryGetCoinFrenzyPackage(ShopTrigger::RefillLifePanel);
  ASSERT_FALSE(withLives->Items.empty());
  BasePurchaseFlowController::Start({withLives, ShopType::ShopPage, ShopTrigger::Shop});
  game.Run(2);
  CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId())->FinishTime = 1;
  const auto read = [&](const char* title) {
    game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
    EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), title);
    game.TapInDialog("Content/Continue");
  };
  read("All done!");
  game.Run(0.8);
  EXPECT_FALSE(game.Root().GetInTree<RewardCollectAnimationController>()) << "the lives are not his";
  read("It has arrived!");
  EXPECT_EQ(Coins(), before + 500);
  const auto* counter = MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/Text")->Get<TextRenderer>();
  game.RunUntil([&] { return counter->Text() == std::to_string(Coins()); });
}

// Whoever leaves while the bars fill loses nothing.
TEST(CoinFrenzy, ItsEndPaysAllThatIsReached) {
  CoinMachineServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  game.Run(2);  // the server says once more how long it runs
  Frenzy().CurrentMeta()->Progress = 20;
  Frenzy().OnPurchaseCompleted(Frenzy().CurrentOfferId());
  CoinFrenzyOfferDao::Instance().FindByPrimaryKey(Frenzy().CurrentOfferId())->FinishTime = 1;
  ASSERT_EQ(Frenzy().GetState(), WaitingForClaim);
  const int before = Coins();
  ASSERT_TRUE(CoinFrenzyInfoDialog::Open({.Place = {ShopType::OfferDialog, ShopTrigger::OfferDisplay}}));
  game.Run(0.1);
  HeadlessGame::TopDialog<CoinFrenzyInfoDialog>()->Close();
  EXPECT_EQ(Coins(), before + 50 + 100 + 150);
  EXPECT_EQ(Frenzy().GetState(), Finished);
  game.Run(2);
}
}  // namespace
}  // namespace game
