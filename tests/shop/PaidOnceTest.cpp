// Whatever is sold, and whatever goes wrong meanwhile: who pays gets his things, and gets them once.
#include <WebPurchase/validateXsollaPurchaseResponseMessage.pb.h>
#include <WebStore/getWebStoreDataResponseMessage.pb.h>
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "backend/GameBackendService.h"
#include "database/DatabaseHelperService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskDevice.h"
#include "engine/desk/DeskStore.h"
#include "engine/desk/SystemSheet.h"
#include "engine/web/WebClient.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/TimeUtils.h"
#include "player/DelayedRewardService.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/PlayerChange.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "shop/catalogue/LocalSaleData.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseClaimOperationsService.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "shop/offers/NoAdsOfferService.h"
#include "shop/offers/SingleOfferService.h"
#include "shop/pass/RivetPassEventService.h"
#include "shop/pass/RivetPassPurchaseCompletedDialog.h"
#include "shop/pass/RivetPassPurchaseDialog.h"
#include "shop/webstore/WebOrders.h"
#include "shop/webstore/WebStoreDataService.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "tests/backend/BackendWorld.h"
#include "tests/shop/CoinMachine.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/LiveServer.h"
#include "tests/support/PowerCut.h"

namespace game {
namespace {
using Outcome = DeskStore::Outcome;

int Coins() {
  return InventoryService::Instance().Coins();
}
void Buy(HeadlessGame& game, const ShopPackage& package) {
  BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop});
  if (HeadlessGame::TopDialog<RivetPassPurchaseDialog>()) game.TapInDialog("Content/Buy");
}
// Closes all dialogs that come, until the purchase has ended.
void EndPurchase(HeadlessGame& game) {
  for (int i = 0; i < 200 && BasePurchaseFlowController::IsRunning(); ++i) {
    game.Run(0.5);
    CloseNoSpaceLeft(game);
    if (HeadlessGame::TopDialog<PurchaseResultDialog>()) game.TapInDialog("Content/Continue");
    if (auto* machine = HeadlessGame::TopDialog<CoinFrenzyInfoDialog>()) machine->Close();
    if (auto* pass = HeadlessGame::TopDialog<RivetPassPurchaseCompletedDialog>()) pass->Close();
  }
  EXPECT_FALSE(BasePurchaseFlowController::IsRunning());
}
// What was paid, but not granted yet, comes at one of the next home screens.
void GoHomeTwice(HeadlessGame& game) {
  for (int i = 0; i < 2; ++i) {
    Scenes::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    game.Run(8);
    DialogService::Instance().CloseAllDialogsSilent();
  }
}

ShopPackage FindStarterOffer() {
  auto& offers = SingleOfferService::Instance();
  offers.TrySetupStarterOffer();
  return offers.TryGetOffer(0)->Package();
}

struct Kind {
  const char* Name;
  ShopPackage (*Find)();
};
const Kind Kinds[] = {
    {"coins", []() -> ShopPackage { return LocalSaleData::CoinPackages()[1]; }},
    {"a bundle", []() -> ShopPackage { return LocalSaleData::BundlePackages()[1]; }},
    {"the starter offer", FindStarterOffer},
    {"a flash offer",
     [] { return OnDemandOfferSaleData::TryGetOnDemandOfferFallbackPackage("net.tarvogames.morvik.flashdeal_5"); }},
    {"the coin machine",
     []() -> ShopPackage { return CoinFrenzyService::Instance().TryGetCoinFrenzyPackage(ShopTrigger::Shop); }},
    {"no more ads",
     []() -> ShopPackage {
  NoAdsOfferService::Instance().OnNoAdsInfoReceived(
      R"({"segment_data": {"product_id": "net.tarvogames.morvik.noads_5"}})", 3);
  return NoAdsOfferService::Instance().Package();
}},
    {"the season pass", [] { return ShopDataService::GetShopPackageById(std::string(RivetPassPackage::Product)); }}};

struct Mishap {
  const char* Name;
  void (*Prepare)(GameServer& server);
  void (*Meanwhile)(HeadlessGame& game) = [](HeadlessGame&) {};
};
class PaidOnce : public testing::TestWithParam<Mishap> {};
TEST_P(PaidOnce, OwnedOnce) {
  const Mishap& mishap = GetParam();
  LiveServer server("webstore");
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  MeetCoinMachine(game);
  auto& pass = RivetPassEventService::Instance();
  game.RunUntil([&] { return pass.GetState() == RivetPassEventState::WaitingForTutorial; });
  pass.OnInfoDialogExplained();
  for (const Kind& kind : Kinds) {
    SCOPED_TRACE(kind.Name);
    const ShopPackage package = kind.Find();
    ASSERT_TRUE(package);
    const int before = Coins();
    mishap.Prepare(server);
    Buy(game, package);
    mishap.Meanwhile(game);
    EndPurchase(game);
    GoHomeTwice(game);
    EXPECT_EQ(Coins(), before + package->Coins);
    EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
  }
  EXPECT_EQ(SingleOfferService::Instance().TryGetOffer(0), nullptr) << "it is sold once";
  EXPECT_TRUE(CoinFrenzyService::Instance().IsPurchased());
  EXPECT_TRUE(pass.IsPremium());
  EXPECT_TRUE(InventoryUserTypeHelper::Instance().IsNoAdsPurchased());
}
INSTANTIATE_TEST_SUITE_P(
    Shop, PaidOnce,
    testing::Values(Mishap{"AnswerLost",
                           [](GameServer& server) { server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG); }},
                    Mishap{"Abroad",  // where the game is not offered
                           [](GameServer& server) { server.Next({.Status = 451}, 1, pb::VALIDATE_PAYMENT_MSG); },
                           [](HeadlessGame& game) {
                             game.ExpectError("Restricted country detected");
                             game.Run(5);
                             GameBackendService::Instance().Ping();
                           }},
                    Mishap{"DeliveredTwice", [](GameServer&) { DeskStore::Instance().Next({.Deliveries = 2}); }},
                    Mishap{"PaidLater", [](GameServer&) { DeskStore::Instance().Next({.Says = Outcome::Pending}); }},
                    Mishap{"SceneClosed", [](GameServer&) { DeskStore::Instance().Next({.Seconds = 3}); },
                           [](HeadlessGame& game) {
                             game.Run(1);
                             Scenes::Instance().OpenMainScene();
                             game.RunUntilSceneIsOpen();
                           }},
                    Mishap{"DiskFull", [](GameServer&) {},
                           [](HeadlessGame& game) {
                             game.RunUntil([] { return !DeskStore::Instance().Held().empty(); });
                             const FullDisk full;
                             game.ExpectError("was not written");
                             game.Run(3);
                           }}),
    [](const auto& info) { return info.param.Name; });

// In a country where the game does not ask each player for consent about videos.
void LiveWithoutConsents() {
  auto facts = Device::Instance().About();
  facts.Country = "TR";
  Device::Instance().SetFacts(facts);
}

// The player pays, and before the server has agreed somebody else plays on his phone. The server may have heard of the
// payment, or only the phone knows who has paid, or who has ordered and pays later.
class PaidBySomebodyElse : public testing::TestWithParam<std::string> {};
TEST_P(PaidBySomebodyElse, WaitsForHim) {
  LiveServer server("webstore");
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  LiveWithoutConsents();
  game.Run(3);
  UserPropertiesDao::Instance().GoogleId.Set("ada");  // a guest would take his order along
  const auto playAs = [&](int64_t player) {
    ScopeManager::Instance().WaitAndRestart();
    game.RunUntil([&] { return UserService::Instance().UserId() == player; });
    game.RunUntilSceneIsOpen();
    GoHomeTwice(game);
  };
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  const int before = Coins();
  const auto timesAsked = [&] { return server.Known().Said[pb::VALIDATE_PAYMENT_MSG].Times; };
  if (GetParam() == "Later") {
    DeskStore::Instance().Next({.Says = Outcome::Pending});
    Buy(game, bag);
    EndPurchase(game);
  } else if (GetParam() == "Heard") {
    server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG);
    Buy(game, bag);
    EndPurchase(game);
    // At home the server is asked again, and has not answered when the game begins anew.
    const int askedBefore = timesAsked();
    server.Next({.Seconds = 60}, 1, pb::VALIDATE_PAYMENT_MSG);
    Scenes::Instance().OpenMainScene();
    game.RunUntil([&] { return timesAsked() > askedBefore; });
  } else {
    Buy(game, bag);
    game.Run(0.3);
    DeskDevice::Instance().SetNetwork(Reachability::None);
    EndPurchase(game);
    EXPECT_EQ(timesAsked(), 0);
    DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  }

  DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(
      GameServer::SecondPlayer, server.Known(GameServer::SecondPlayer).Token, "ben");
  PlayerChange::SignIn(GameServer::SecondPlayer, SocialAccountType::Google);
  playAs(GameServer::SecondPlayer);
  EXPECT_EQ(Coins(), server.Known(GameServer::SecondPlayer).State.inventory().coins());
  EXPECT_THAT(DeskStore::Instance().Held(), testing::ElementsAre(bag->ProductId)) << "it waits";

  PlayerChange::SignOut();
  playAs(GameServer::FirstPlayer);
  EXPECT_EQ(Coins(), before + bag->Coins);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Shop, PaidBySomebodyElse, testing::Values("Heard", "Unheard", "Later"),
                         [](const auto& info) { return info.param; });

// His account is deleted from another phone before he pays, and another player goes on with this one.
TEST(PaidTo, WhoeverPlaysOnAfterTheBuyersAccountWasDeleted) {
  LiveServer server("webstore");
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  LiveWithoutConsents();
  game.Run(3);
  const int before = Coins();
  DatabaseHelperService::Instance().UpdateUserPropertiesDaoForGoogle(
      GameServer::SecondPlayer, server.Known(GameServer::SecondPlayer).Token, "ben");
  PlayerChange::SignIn(GameServer::SecondPlayer, SocialAccountType::Google);
  ScopeManager::Instance().WaitAndRestart();
  game.RunUntil([] { return UserService::Instance().UserId() == GameServer::SecondPlayer; });
  game.RunUntilSceneIsOpen();
  game.Run(3);

  server.Visit([](LiveWorld& world) { world.Player(GameServer::SecondPlayer).DeletedFrom = 1; });
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  Buy(game, bag);
  game.RunUntil([] { return UserService::Find() && UserService::Instance().UserId() == GameServer::FirstPlayer; });
  game.RunUntilSceneIsOpen();
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + bag->Coins);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}

// The payment window closes without a word, and the home screen opens anew before he can give up.
TEST(PaidTo, WhoeverPaysAgainAfterASilentPayment) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  auto& store = WebStorePurchaseService::Instance();
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  game.RunUntil([&] { return store.IsAvailableForWebStore(bag->ProductId); });
  BillingResult told = BillingResult::None;
  const auto pay = [&](int answerOfPaymentWindow) {
    SystemSheet::Instance().Next(answerOfPaymentWindow);
    store.StartPurchase(*bag, 0, "Shop", "ShopPage", {&game.Root(), [&](BillingResult result) { told = result; }});
  };
  constexpr int pays = 0, silence = 2;
  pay(silence);
  game.Run(2);
  Scenes::Instance().OpenMainScene();
  game.Run(32);
  pay(pays);
  game.RunUntil([&] { return told == BillingResult::Success; });
}

void GoToWebStore(HeadlessGame& game, const ShopPackage& package, int answerOfPaymentWindow,
                  PurchaseCallback onCompleted = {}) {
  SystemSheet::Instance().Next(answerOfPaymentWindow);
  BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop}, std::move(onCompleted));
  if (HeadlessGame::TopDialog<RivetPassPurchaseDialog>()) game.TapInDialog("Content/Buy");
  game.Run(1);
  // Who misses the buttons cancels nothing.
  game.Tap(DialogService::Instance().CurrentDialog()->Object().Find("Content/Title")->Position());
  game.TapInDialog("Content/Buy");
}
BillingResult BuyInWebStore(HeadlessGame& game, const ShopPackage& package, int answerOfPaymentWindow) {
  BillingResult told = BillingResult::None;
  GoToWebStore(game, package, answerOfPaymentWindow,
               {&game.Root(), [&](const PurchaseResult& result) { told = result.BillingResult; }});
  EndPurchase(game);
  return told;
}

constexpr int WebPresent = 130;  // a quarter of 500 for the first time, in full tens

// Whoever gives up while the server still makes his order never sees the payment window.
TEST(PaidTo, NobodyWhoHasNotOrdered) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId); });
  const int before = Coins();
  server.Next({.Seconds = 10}, 1, pb::CREATE_XSOLLA_PURCHASE_ORDER_MSG);
  GoToWebStore(game, bag, 0);
  game.Run(1);
  WebStorePurchaseService::Instance().GiveUp();
  game.Run(1);
  EXPECT_FALSE(BasePurchaseFlowController::IsRunning());
  game.Run(12);
  EXPECT_THAT(WebOrders::All(), testing::IsEmpty());
  EXPECT_EQ(Coins(), before);
}

// The disk fills up while he pays in the web store, and the game is killed before there is room again.
TEST(PaidTo, WhoeverPaysWithAFullDisk) {
  LiveServer server;
  const FreshFolder data, killed;
  const auto bag = [] { return LocalSaleData::CoinPackages()[1]; };
  int before = 0;
  {
    HeadlessGame game({.Level = 30, .Data = data, .Files = server.Settings()});
    game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag()->ProductId); });
    before = Coins();
    GoToWebStore(game, bag(), 0);
    game.RunUntil([] { return !WebOrders::All().empty(); });
    const FullDisk full;
    game.ExpectError("was not written");
    EndPurchase(game);
    CopyData(data, killed);
  }
  HeadlessGame game({.Data = killed, .Files = server.Settings()});
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + bag()->Coins + WebPresent);
}

struct PowerLoss {
  const char* Name;
  void (*Buy)(HeadlessGame& game, GameServer& server, const ShopPackage& bag);
  int Present = 0;
};
// Afterwards the server knows a later inventory than a phone that forgets these stars.
void WinTwice(HeadlessGame& game) {
  for (int i = 0; i < 2; ++i) {
    InventoryService::Instance().AddItemAmount(InventoryType::Star, 1);
    game.Run(5);
  }
}
class PaidBeforeALossOfPower : public testing::TestWithParam<PowerLoss> {};
TEST_P(PaidBeforeALossOfPower, IsNotLost) {
  LiveServer server(GetParam().Present ? "" : "webstore");
  const FreshFolder data, left;
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  HeadlessGame({.Level = 30, .Data = data, .Files = server.Settings()}).Run(2);
  int before = 0;
  {
    PowerCut power(data, left);
    HeadlessGame game({.Data = data, .Files = server.Settings()});
    before = Coins();
    GetParam().Buy(game, server, bag);
    power.Happens();
  }
  server.Next({}, 0);
  HeadlessGame game({.Data = left, .Files = server.Settings()});
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + bag->Coins + GetParam().Present);
}
INSTANTIATE_TEST_SUITE_P(
    Shop, PaidBeforeALossOfPower,
    testing::Values(PowerLoss{"InThePhonesStore",
                              [](HeadlessGame& game, GameServer&, const ShopPackage& bag) {
                                Buy(game, bag);
                                game.RunUntil([] { return !DeskStore::Instance().Held().empty(); });
                                game.RunUntil([] { return DeskStore::Instance().Held().empty(); });
                              }},
                    // The store does not say what he has ordered, and its product usually brings fewer coins.
                    PowerLoss{"LaterInThePhonesStore",
                              [](HeadlessGame& game, GameServer&, const ShopPackage& bag) {
                                const auto offer = std::make_shared<OfferPackage>();
                                offer->Type = ShopPackageType::FlashOffer;
                                offer->ProductId = "net.tarvogames.morvik.flashdeal_5";
                                offer->Coins = bag->Coins;
                                DeskStore::Instance().Next({.Says = Outcome::Pending});
                                Buy(game, offer);
                                EndPurchase(game);
                              }},
                    // The server has heard of the goods, but only a full sync tells the phone so.
                    PowerLoss{"BeforeAFullSync",
                              [](HeadlessGame& game, GameServer& server, const ShopPackage& bag) {
                                server.Next({.Status = 0}, 1, pb::SYNC_INVENTORY_MSG);
                                Buy(game, bag);
                                game.Run(5);
                                WinTwice(game);
                              }},
                    // At the second question the server hands the order over, and its answer gets lost as well.
                    PowerLoss{"InTheWebStore",
                              [](HeadlessGame& game, GameServer& server, const ShopPackage& bag) {
                                game.RunUntil([&] {
                                  return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId);
                                });
                                server.Next({.Status = 0}, 9, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
                                GoToWebStore(game, bag, 0);
                                game.RunUntil(
                                    [&] { return server.Known().Said[pb::VALIDATE_XSOLLA_PURCHASE_MSG].Times > 1; });
                              }, WebPresent},
                    // The server has heard of the goods, and of two changes since.
                    PowerLoss{"InTheWebStoreLongAgo",
                              [](HeadlessGame& game, GameServer&, const ShopPackage& bag) {
                                game.RunUntil([&] {
                                  return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId);
                                });
                                BuyInWebStore(game, bag, 0);
                                WinTwice(game);
                              }, WebPresent},
                    // The game asks the server nothing while he pays, and the product usually brings fewer coins.
                    PowerLoss{"OnTheWebStoresPage",
                              [](HeadlessGame& game, GameServer& server, const ShopPackage& bag) {
                                const auto offer = std::make_shared<CoinPackage>(*LocalSaleData::CoinPackages()[0]);
                                offer->Coins = bag->Coins;
                                game.Run(5);
                                WebStorePurchaseService::Instance().StartPurchase(*offer, WebPresent, "", "", {});
                                game.RunUntil([] { return !WebOrders::All().empty(); });
                                WebRequest payment;
                                payment.Url = server.Url() + "pay/" + WebOrders::All()[0].TransactionId;
                                WebClient::Instance().Send(payment, {});
                              }, WebPresent}),
    [](const auto& info) { return info.param.Name; });

// An older copy of his files, such as a backup, knows nothing of what he has bought since.
struct OlderCopy {
  const char* Name;
  int Purchases;
  void (*PlaysFirst)() = nullptr;  // without a network
};
void WinLevel() {
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(3, 0);
}
void LoseLevel() {
  auto& inventory = InventoryService::Instance();
  inventory.SetItemAmount(InventoryType::LastLifeUsedTime, TimeUtils::CurrentUtcTimeInSeconds() - 100);
  inventory.TrySpendItemAmount(InventoryType::Life, 1);
}
class PaidSinceTheCopy : public testing::TestWithParam<OlderCopy> {};
TEST_P(PaidSinceTheCopy, IsStillHis) {
  LiveServer server("webstore");
  const FreshFolder data, copy;
  int has = 0, level = 30;
  {
    HeadlessGame game({.Level = level, .Data = data, .Files = server.Settings()});
    game.Run(2);
    CopyData(data, copy);
    for (int i = 0; i < GetParam().Purchases; ++i) {
      Buy(game, LocalSaleData::CoinPackages()[1]);
      EndPurchase(game);
    }
    has = Coins();
  }
  if (GetParam().PlaysFirst) {
    server.IsDeaf = true;
    HeadlessGame game({.Data = copy, .Files = server.Settings()});
    game.IgnoreErrors();
    GetParam().PlaysFirst();
    game.Run(1);
    level = InventoryService::Instance().CurrentLevel();
  }
  server.IsDeaf = false;
  HeadlessGame game({.Data = copy, .Files = server.Settings()});
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), has);
  EXPECT_EQ(server.Known().State.inventory().coins(), has);
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), level);
}
INSTANTIATE_TEST_SUITE_P(Shop, PaidSinceTheCopy,
                         testing::Values(OlderCopy{"Once", 1}, OlderCopy{"Twice", 2},
                                         OlderCopy{"OnceAndALevelLostOnTheCopy", 1, LoseLevel},
                                         OlderCopy{"TwiceAndALevelWonOnTheCopy", 2, WinLevel}),
                         [](const auto& info) { return info.param.Name; });

TEST(AnOlderCopy, TakesNothingThatCameWithoutCoins) {
  for (const auto type : {InventoryType::NoAds, InventoryType::MagnetBooster}) {
    LiveServer server("webstore");
    const FreshFolder data, copy;
    {
      HeadlessGame game({.Level = 30, .Data = data, .Files = server.Settings()});
      game.Run(2);
      CopyData(data, copy);
      ClaimService::Instance().ClaimReward({type, 1}, [] {});
      game.Run(1);
    }
    const std::string had = server.Known().State.inventory().DebugString();
    HeadlessGame game({.Data = copy, .Files = server.Settings()});
    GoHomeTwice(game);
    EXPECT_EQ(InventoryService::Instance().GetInventoryMetaData().DebugString(), had);
  }
}

// Only an answer got lost, but his phone has as many coins as before, like an older copy. It has told of a lost level and
// the purchase at once.
TEST(PaidTo, WhoeverSpendsItAtOnce) {
  LiveServer server("webstore");
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  game.Run(2);
  DeskDevice::Instance().SetNetwork(Reachability::None);
  LoseLevel();
  game.Run(1);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  const int before = Coins();
  server.Next({.Status = 0}, 1, pb::SYNC_INVENTORY_MSG);
  Buy(game, bag);
  EndPurchase(game);
  InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, bag->Coins);
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before);
}

// The first order is not handed over yet, and he orders another offer with the same price.
TEST(PaidTo, WhoeverOrdersTwoOffersOfOneProduct) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const std::string product = LocalSaleData::CoinPackages()[1]->ProductId;
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(product); });
  const int before = Coins();
  int paid = 0;
  server.Next({.Status = 0}, 7, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  for (const int coins : {900, 100}) {
    const auto offer = std::make_shared<OfferPackage>();
    offer->Type = ShopPackageType::Coin;
    offer->ProductId = product;
    offer->Coins = coins;
    paid += coins + WebStoreDataService::Instance().GetBonusCoins(*offer, true);
    BuyInWebStore(game, offer, 0);
  }
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + paid);
}

// The same in the web store, which asks the game server twice, and gives a present.
struct WebEnding {
  const char* Name;
  int Answer;  // of the payment window
  BillingResult Result;
  bool IsPaid;
  int LostAnswers = 0;
};
class WebPurchase : public testing::TestWithParam<WebEnding> {};
TEST_P(WebPurchase, BringsTheGoodsAndThePresentOnce) {
  const WebEnding& ending = GetParam();
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId); });
  const int before = Coins();
  if (ending.LostAnswers) server.Next({.Status = 0}, ending.LostAnswers, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  EXPECT_EQ(BuyInWebStore(game, bag, ending.Answer), ending.Result);
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + (ending.IsPaid ? bag->Coins + WebPresent : 0));
  EXPECT_THAT(WebOrders::All(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Shop, WebPurchase,
                         testing::Values(WebEnding{"Paid", 0, BillingResult::Success, true},
                                         WebEnding{"AnswersLost", 0, BillingResult::PurchaseInProgress, true, 7},
                                         WebEnding{"Refused", 1, BillingResult::MoneyNotTaken, false},
                                         WebEnding{"Cancelled", 3, BillingResult::Canceled, false}),
                         [](const auto& info) { return info.param.Name; });

TEST(WebPresent, CountsAtOnceWithTheSeasonPass) {
  LiveServer server;
  pb::GetWebStoreDataResponseMessage store;
  store.set_version(1);
  store.set_data(R"({"variants": [[]], "segments": [[]], "variant_data": [{"is_enabled": true, "rivet-pass": {
      "web_store_enabled": true,
      "products": [{"product_id": "net.tarvogames.morvik.rivetpass", "extra_coin_amount": 50}]}}]})");
  server.Reply(pb::GET_WEB_STORE_DATA_MSG, store);
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  MeetCoinMachine(game);
  auto& pass = RivetPassEventService::Instance();
  game.RunUntil([&] { return pass.GetState() == RivetPassEventState::WaitingForTutorial; });
  pass.OnInfoDialogExplained();
  GoHomeTwice(game);
  const ShopPackage package = ShopDataService::GetShopPackageById(std::string(RivetPassPackage::Product));
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(package->ProductId); });
  const int before = Coins();
  EXPECT_EQ(BuyInWebStore(game, package, 0), BillingResult::Success);
  EXPECT_EQ(Coins(), before + 50);
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Coin), 0);
}

// The payment takes its time, or the server refuses his login. He goes on with his other phone, which gets his things.
TEST(PaidTo, WhoeverAsksFirstAfterASlowPayment) {
  constexpr int pending = 2, alreadyConsumed = 3, tokenInvalid = 7;
  for (const int firstAnswer : {pending, tokenInvalid}) {
    LiveServer server;
    HeadlessGame game({.Level = 30, .Files = server.Settings()});
    const ShopPackage bag = LocalSaleData::CoinPackages()[1];
    game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId); });
    const int before = Coins();
    const auto judge = [&](int status) {
      pb::ValidateXsollaPurchaseResponseMessage verdict;
      verdict.set_status(status);
      server.Reply(pb::VALIDATE_XSOLLA_PURCHASE_MSG, verdict);
    };
    judge(firstAnswer);
    EXPECT_NE(BuyInWebStore(game, bag, 0), BillingResult::Success);
    judge(alreadyConsumed);
    // On a slow line, home opens anew before the server has listed his order.
    server.Next({.Seconds = 10}, 1, pb::GET_NON_CONSUMED_XSOLLA_PRODUCTS_MSG);
    GoHomeTwice(game);
    EXPECT_EQ(Coins(), before);
  }
}

// His line is slow and loses an answer, and home opens anew while the server is asked for his things.
TEST(PaidTo, WhoeverComesHomeBeforeTheyArrive) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  auto& store = WebStorePurchaseService::Instance();
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  game.RunUntil([&] { return store.IsAvailableForWebStore(bag->ProductId); });
  const int before = Coins();
  server.Next({.Seconds = 8}, 1, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  SystemSheet::Instance().Next(0);
  store.StartPurchase(*bag, 0, "Shop", "ShopPage", {});
  game.Run(6);
  server.Next({.Status = 0}, 1, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + bag->Coins);
}

// He signs in to the web store on another phone, so that the server refuses the login of this one.
TEST(PaidTo, WhoeverPaysWithALoginThatHasEnded) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const ShopPackage bag = LocalSaleData::CoinPackages()[1];
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(bag->ProductId); });
  const int before = Coins();
  server.Visit(
      [](LiveWorld& world) { ++world.Player(GameServer::FirstPlayer).Said[pb::GET_XSOLLA_LOGIN_TOKEN_MSG].Times; });
  EXPECT_EQ(BuyInWebStore(game, bag, 0), BillingResult::TechnicalProblem);
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + bag->Coins + WebPresent);
}

// An earlier version has noted what he ordered by its product. His order is handed over after the update, when the
// product is another one.
TEST(PaidTo, WhoeverUpdatesTheGameBeforeHisWebOrderArrives) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const auto offer = std::make_shared<OfferPackage>();
  offer->Type = ShopPackageType::Coin;
  offer->ProductId = LocalSaleData::CoinPackages()[1]->ProductId;
  offer->Coins = 900;
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(offer->ProductId); });
  const int before = Coins(), present = WebStoreDataService::Instance().GetBonusCoins(*offer, true);
  server.Next({.Status = 0}, 7, pb::VALIDATE_XSOLLA_PURCHASE_MSG);
  EXPECT_EQ(BuyInWebStore(game, offer, 0), BillingResult::PurchaseInProgress);

  auto& properties = UserPropertiesDao::Instance();
  properties.SetValue("goods_" + offer->ProductId, PurchaseClaimOperationsService::NoteOf(*offer));
  auto orders = nlohmann::json::parse(properties.GetValue<std::string>("web_orders"));
  orders["orders"][0].erase("goods");
  orders["orders"].push_back({{"transaction", "of another phone"}, {"product", offer->ProductId}, {"goods", ""}});
  properties.SetValue("web_orders", orders.dump());
  EXPECT_EQ(WebOrders::All().back().Goods, "") << "the note is not about this one";
  GoHomeTwice(game);
  EXPECT_EQ(Coins(), before + offer->Coins + present);
}

TEST(WebOrders, ANewOneIsNotedBehindTwentyPaidOnes) {
  BackendWorld world;
  for (int i = 1; i <= 20; ++i) WebOrders::Keep({.TransactionId = std::to_string(i), .ProviderOrderId = i});
  WebOrders::Keep({.TransactionId = "new"});
  EXPECT_EQ(WebOrders::All().size(), 21u);
  EXPECT_EQ(WebOrders::All().back().TransactionId, "new");
}
}  // namespace
}  // namespace game
