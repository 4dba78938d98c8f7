// Whatever is sold, and whatever goes wrong meanwhile: who pays gets his things, and gets them once.
#include <gmock/gmock.h>

#include "engine/device/Store.h"
#include "engine/device/SystemSheet.h"
#include "foundation/scopes/Scenes.h"
#include "player/InventoryService.h"
#include "protocol/Messages.h"
#include "shop/catalogue/LocalSaleData.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "shop/webstore/WebOrders.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "tests/shop/CoinMachine.h"
#include "tests/support/LiveServer.h"

namespace game {
namespace {
int Coins() {
  return InventoryService::Instance().Coins();
}
// He closes what comes, until the purchase has ended.
void EndPurchase(HeadlessGame& game) {
  for (int i = 0; i < 200 && BasePurchaseFlowController::IsRunning(); ++i) {
    game.Run(0.5);
    if (HeadlessGame::TopDialog<PurchaseResultDialog>()) game.TapInDialog("Content/Continue");
    if (auto* machine = HeadlessGame::TopDialog<CoinFrenzyInfoDialog>()) machine->Close();
  }
  EXPECT_FALSE(BasePurchaseFlowController::IsRunning());
}
// What was not granted comes at one of the next home screens.
void GoHomeTwice(HeadlessGame& game) {
  for (int i = 0; i < 2; ++i) {
    Scenes::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    game.Run(8);
    DialogService::Instance().CloseAllDialogsSilent();
  }
}

struct Kind {
  const char* Name;
  ShopPackage (*Find)();
};
const Kind Kinds[] = {
    {"coins", []() -> ShopPackage { return LocalSaleData::CoinPackages()[1]; }},
    {"a bundle", []() -> ShopPackage { return LocalSaleData::BundlePackages()[1]; }},
    {"the starter offer",
     []() -> ShopPackage {
       auto& offers = SingleOfferService::Instance();
       offers.TrySetupStarterOffer();
       return offers.TryGetOffer(0)->Package();
     }},
    {"a flash offer",
     [] { return OnDemandOfferSaleData::TryGetOnDemandOfferFallbackPackage("net.tarvogames.morvik.flashdeal_5"); }},
    {"the coin machine",
     []() -> ShopPackage { return CoinFrenzyService::Instance().TryGetCoinFrenzyPackage(ShopTrigger::Shop); }}};

struct Mishap {
  const char* Name;
  void (*Prepare)(GameServer& server);
  void (*Meanwhile)(HeadlessGame& game) = [](HeadlessGame&) {};
};
class PaidOnce : public testing::TestWithParam<Mishap> {};
TEST_P(PaidOnce, OwnedOnce) {
  const Mishap& mishap = GetParam();
  LiveServer server("webstore");
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  MeetCoinMachine(game);
  for (const Kind& kind : Kinds) {
    SCOPED_TRACE(kind.Name);
    const ShopPackage package = kind.Find();
    ASSERT_TRUE(package);
    const int before = Coins();
    mishap.Prepare(server);
    BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop});
    mishap.Meanwhile(game);
    EndPurchase(game);
    GoHomeTwice(game);
    EXPECT_EQ(Coins(), before + package->Coins);
    EXPECT_THAT(Store::Instance().Held(), testing::IsEmpty());
  }
  EXPECT_EQ(SingleOfferService::Instance().TryGetOffer(0), nullptr) << "it is sold once";
  EXPECT_TRUE(CoinFrenzyService::Instance().IsPurchased());
}
INSTANTIATE_TEST_SUITE_P(
    Shop, PaidOnce,
    testing::Values(Mishap{"AnswerLost",
                           [](GameServer& server) { server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG); }},
                    Mishap{"DeliveredTwice", [](GameServer&) { Store::Instance().Next({.Deliveries = 2}); }},
                    Mishap{"PaidLater", [](GameServer&) { Store::Instance().Next({.Says = Store::Outcome::Pending}); }},
                    Mishap{"SceneClosed", [](GameServer&) { Store::Instance().Next({.Seconds = 3}); },
                           [](HeadlessGame& game) {
                             game.Run(1);
                             Scenes::Instance().OpenMainScene();
                             game.RunUntilSceneIsOpen();
                           }}),
    [](const auto& info) { return info.param.Name; });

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
  SystemSheet::Instance().Next(ending.Answer);
  BillingResult told = BillingResult::None;
  BasePurchaseFlowController::Start({bag, ShopType::ShopPage, ShopTrigger::Shop},
                                    {&game.Root(), [&](const PurchaseResult& result) { told = result.BillingResult; }});
  game.Run(1);
  game.TapInDialog("Content/Buy");
  EndPurchase(game);
  EXPECT_EQ(told, ending.Result);
  GoHomeTwice(game);
  constexpr int present = 130;  // a quarter of 500 for the first time, in full tens
  EXPECT_EQ(Coins(), before + (ending.IsPaid ? bag->Coins + present : 0));
  EXPECT_THAT(WebOrders::All(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Shop, WebPurchase,
                         testing::Values(WebEnding{"Paid", 0, BillingResult::Success, true},
                                         WebEnding{"AnswersLost", 0, BillingResult::PurchaseInProgress, true, 7},
                                         WebEnding{"Refused", 1, BillingResult::MoneyNotTaken, false},
                                         WebEnding{"Cancelled", 3, BillingResult::Canceled, false}),
                         [](const auto& info) { return info.param.Name; });
}  // namespace
}  // namespace game
