// Buying with money: who pays gets his things, once, whatever happens.
#include <gmock/gmock.h>
#include <messageTypes.pb.h>
#include <validatePaymentResponseMessage.pb.h>

#include "abtest/services/PostPurchaseModificationAbService.h"
#include "database/dao/PurchaseHistoryDaos.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/FrameProbe.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/desk/DeskDevice.h"
#include "engine/desk/DeskStore.h"
#include "engine/files/Files.h"
#include "engine/text/TextRenderer.h"
#include "foundation/scopes/Scenes.h"
#include "levels/data/LevelModifierService.h"
#include "mainscene/MainSceneUI.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/LifeService.h"
#include "protocol/Messages.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/LocalSaleData.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/ShopLoadingView.h"
#include "shop/list/ShopDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/Kills.h"
#include "tools/live/GameServer.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
namespace {
using testing::ElementsAre;
using Outcome = DeskStore::Outcome;

int Coins() {
  return InventoryService::Instance().Coins();
}
std::string ShownCoins() {
  return MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/Text")->Get<TextRenderer>()->Text();
}
// A package with 500 coins.
ShopPackage CoinBag() {
  return LocalSaleData::CoinPackages()[1];
}
// All flash offers are one product of the store.
ShopPackage FlashOffer(int coins, std::vector<RewardData> items = {}) {
  const auto package = std::make_shared<OfferPackage>();
  package->Type = ShopPackageType::FlashOffer;
  package->ProductId = "net.tarvogames.morvik.flashdeal_5";
  package->Coins = coins;
  package->Items = std::move(items);
  return package;
}
void Start(const ShopPackage& package) {
  BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop});
}
void CloseDialogs(HeadlessGame& game) {
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  CloseNoSpaceLeft(game);
  game.TapInDialog("Content/Continue");
  game.RunUntil([] { return !BasePurchaseFlowController::IsRunning(); });
}

// They wait for the purchase, and for what flies home.
bool MayPopupsOpen() {
  return !FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.IsLocked();
}

TEST(Purchase, WhoHasNoCoinsBuysSomeAndSeesThemFly) {
  HeadlessGame game({.Level = 24});
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 0);
  game.Tap(*MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/ShopButton"));
  game.Run(2);
  ASSERT_TRUE(HeadlessGame::TopDialog<ShopDialog>());
  game.TapInDialog("Content/List/Rows/ShopBundle(Pooled)/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  EXPECT_EQ(Coins(), 200);
  EXPECT_EQ(ShownCoins(), "0") << "they have not been seen to arrive";
  CloseDialogs(game);
  game.RunUntil([] { return ShownCoins() == "200"; });
  EXPECT_FALSE(HeadlessGame::TopDialog<ShopDialog>());
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());

  PurchaseResultDialog::Open(PurchaseResultDialog::State::NoConnection, ShopPackageType::Coin, 0, {});
  EXPECT_THAT(HeadlessGame::TextInDialog("Content/Text"), testing::HasSubstr("needs the internet"));
}

TEST(Purchase, BeginsAlsoInAShopThatOpensAgain) {
  HeadlessGame game({.Level = 24});
  for (const bool isFirst : {true, false}) {
    game.Tap(*MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/ShopButton"));
    game.Run(2);
    if (isFirst) game.TapInDialog("Content/Top/Close");
    game.Run(1);
  }
  game.TapInDialog("Content/List/Rows/ShopBundle(Pooled)/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
}

// Counts the pictures of the game in which the shop can be seen.
struct ShopInSight final : FrameProbe {
  void Begin(const char* phase) override {
    if (!phase) return;  // the frame has ended
    const SceneObject* shop = DialogService::Instance().DialogContainer().Find("ShopDialog");
    Pictures += phase == std::string_view("drawing") && shop && shop->IsActive();
  }
  int Pictures = 0;
};
TEST(Purchase, LeadsHomeWithoutAnotherLookAtTheShop) {
  HeadlessGame game({.Level = 24});
  game.Tap(*MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/ShopButton"));
  game.Run(2);
  game.TapInDialog("Content/List/Rows/ShopBundle(Pooled)/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  const ShopInSight shop;
  game.TapInDialog("Content/Continue");
  EXPECT_FALSE(HeadlessGame::TopDialog<ShopDialog>());
  EXPECT_EQ(shop.Pictures, 0);
}

TEST(Purchase, CountsWhereHomeOpensAnewBeforeItFlies) {
  HeadlessGame game({.Level = 24});
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 0);
  Start(CoinBag());
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  EXPECT_EQ(ShownCoins(), "0");
  Scenes::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  EXPECT_EQ(ShownCoins(), "500");
}

// What the store may say, and what the player is told.
struct Ending {
  const char* Name;
  DeskStore::Reaction Store;
  BillingResult Result;
  int Coins;
  const char* Title;
};
class PurchaseEnding : public testing::TestWithParam<Ending> {};
TEST_P(PurchaseEnding, IsToldAndCountedOnce) {
  const Ending& ending = GetParam();
  GameServer server;
  HeadlessGame game({.Level = 24, .Files = server.Settings()});
  game.Run(2);
  const int before = Coins();
  DeskStore::Instance().Next(ending.Store);
  BillingResult told = BillingResult::None;
  BasePurchaseFlowController::Start({CoinBag(), ShopType::ShopPage, ShopTrigger::Shop},
                                    {&game.Root(), [&](const PurchaseResult& result) { told = result.BillingResult; }});
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), ending.Title);
  CloseDialogs(game);
  EXPECT_EQ(told, ending.Result);
  EXPECT_EQ(Coins() - before, ending.Coins);
  game.RunUntil(MayPopupsOpen);
  // What is paid later comes at the next home screen.
  Scenes::Instance().OpenMainScene();
  game.Run(8);
  const bool isPaid = ending.Store.Says == Outcome::Sold || ending.Store.Says == Outcome::Pending;
  EXPECT_EQ(Coins() - before, isPaid ? 500 : 0);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
  EXPECT_EQ(UncompletedPurchaseHistoryDao::Instance().GetAllEntries().empty(), isPaid);
}
INSTANTIATE_TEST_SUITE_P(
    Store, PurchaseEnding,
    testing::Values(Ending{"Sold", {}, BillingResult::Success, 500, "All done!"},
                    Ending{"DeliveredTwice", {.Deliveries = 2}, BillingResult::Success, 500, "All done!"},
                    Ending{"Cancelled", {.Says = Outcome::Cancelled}, BillingResult::Canceled, 0, "Not this time"},
                    Ending{"Refused", {.Says = Outcome::Refused}, BillingResult::MoneyNotTaken, 0, "Not this time"},
                    Ending{
                        "PaidLater", {.Says = Outcome::Pending}, BillingResult::PurchasePending, 0, "A little later"}),
    [](const auto& info) { return info.param.Name; });

TEST(Purchase, OnlyWhatTheShopAlwaysSellsMakesTheNextLevelEasier) {
  HeadlessGame game({.Level = 24});
  PostPurchaseModificationAbService::Instance().Initialize(
      R"({"data": [{"maximum_purchase_amount": 99, "extra_level_durations": [30]}]})");
  const auto isEasier = [] { return LevelModifierService::Instance().IsLevelModified(24); };
  Start(FlashOffer(100));
  CloseDialogs(game);
  EXPECT_FALSE(isEasier());
  DeskStore::Instance().Next({.Says = Outcome::Pending});
  Start(CoinBag());
  CloseDialogs(game);
  Scenes::Instance().OpenMainScene();
  game.Run(8);
  EXPECT_FALSE(isEasier()) << "it has come late";
  DialogService::Instance().CloseAllDialogsSilent();
  Start(CoinBag());
  CloseDialogs(game);
  EXPECT_TRUE(isEasier());
}

TEST(Purchase, ALostAnswerOfTheServerCostsNothing) {
  GameServer server;
  HeadlessGame game({.Level = 24, .Files = server.Settings()});
  game.Run(2);
  const int before = Coins();
  server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG);
  Start(CoinBag());
  CloseDialogs(game);
  EXPECT_EQ(Coins(), before);
  EXPECT_THAT(DeskStore::Instance().Held(), ElementsAre(CoinBag()->ProductId));
  Scenes::Instance().OpenMainScene();
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), "It has arrived!");
  EXPECT_EQ(Coins(), before + 500);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}

TEST(Purchase, WhoPaysBeforeTheServerKnowsHimGetsItLater) {
  GameServer server(false);
  HeadlessGame game({.Level = 24, .Files = server.Settings()});
  game.Run(2);
  const int before = Coins();
  Start(CoinBag());
  CloseDialogs(game);
  EXPECT_EQ(Coins(), before);
  server.Start();
  game.Run(61);  // until the next login
  Scenes::Instance().OpenMainScene();
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  EXPECT_EQ(Coins(), before + 500);
}

// The settings of a build may lack the key of the store.
TEST(Purchase, WithoutAKeyTheServerValidatesAllTheSame) {
  GameServer server;
  auto settings = server.Settings();
  settings["Settings/Billing.json"] = "{}";
  HeadlessGame game({.Level = 24, .Files = settings, .ExpectedErrors = {"lacks the key of the store"}});
  game.Run(2);
  const int before = Coins();
  server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG);
  Start(CoinBag());
  CloseDialogs(game);
  const auto comesAgain = [&](Reachability network) {
    DeskDevice::Instance().SetNetwork(network);
    BillingAPIService::Instance().RetryPurchases();
    game.Run(2);
    return Coins() - before;
  };
  EXPECT_EQ(comesAgain(Reachability::None), 0);
  EXPECT_EQ(comesAgain(Reachability::LocalNetwork), 500);
}

// The player cannot touch anything while he waits, so he gets a way out.
TEST(Purchase, AStoreThatNeverAnswersHoldsNobody) {
  HeadlessGame game({.Level = 24});
  constexpr double patience = 45, answer = 60;
  auto& offers = SingleOfferService::Instance();
  offers.TrySetupStarterOffer();
  for (const ShopPackage& package : std::initializer_list<ShopPackage>{CoinBag(), offers.TryGetOffer(0)->Package()}) {
    SCOPED_TRACE(package->ProductId);
    const int before = Coins();
    DeskStore::Instance().Next({.Seconds = answer});
    Start(package);
    game.Run(patience + 1);
    SceneObject& dialogs = DialogService::Instance().DialogContainer();
    game.Tap(*dialogs.GetInTree<ShopLoadingView>()->Object().Find("Close"));
    game.Run(1);
    EXPECT_FALSE(BasePurchaseFlowController::IsRunning()) << "other prices work again";
    EXPECT_TRUE(MayPopupsOpen());
    EXPECT_FALSE(dialogs.GetInTree<ShopLoadingView>());
    game.Run(answer - patience);
    EXPECT_EQ(Coins(), before + package->Coins) << "what it says at last counts";
    DialogService::Instance().CloseAllDialogsSilent();
  }
}

// The player orders a flash offer, pays at a kiosk, and taps on another one with the same price meanwhile.
TEST(Purchase, WhatIsPaidLaterBringsWhatWasOrdered) {
  HeadlessGame game({.Level = 24});
  const int before = Coins();
  DeskStore::Instance().Next({.Says = Outcome::Pending});
  for (const int coins : {900, 100}) {
    Start(FlashOffer(coins));
    CloseDialogs(game);
  }
  Scenes::Instance().OpenMainScene();
  game.Run(8);
  EXPECT_EQ(Coins(), before + 900);
}

// The store says nothing for a minute. He gives up and orders another one with the same price, and both are sold.
TEST(Purchase, TwoOrdersOfOneProductBringBoth) {
  HeadlessGame game({.Level = 24});
  const int before = Coins();
  DeskStore::Instance().Next({.Seconds = 60});
  Start(FlashOffer(900));
  game.Run(46);
  game.Tap(*DialogService::Instance().DialogContainer().GetInTree<ShopLoadingView>()->Object().Find("Close"));
  game.Run(1);
  Start(FlashOffer(100));
  CloseDialogs(game);
  EXPECT_EQ(Coins(), before + 100);
  game.Run(15);
  EXPECT_EQ(Coins(), before + 1000);
}

// He gives up before the store has heard of his order, or another scene opens.
TEST(Purchase, WhatTheStoreWasNeverAskedForIsNoOrder) {
  const auto giveUp = [] { BillingAPIService::Instance().GiveUp(FlashOffer(0)->ProductId); };
  const auto leave = [] { ScopeManager::Instance().OnScopeDestroyed(ServiceScopeType::MainSceneScope); };
  for (const std::function<void()>& end : std::initializer_list<std::function<void()>>{giveUp, leave}) {
    HeadlessGame game({.Level = 24});
    const int before = Coins();
    const auto order = [&](int coins) {
      Store::Instance().Answered("NativeCallQueryInventoryResult", Store::Encode({"True"}));  // it has no products yet
      Start(FlashOffer(coins));
    };
    order(900);
    end();
    game.RunUntil([] { return !BasePurchaseFlowController::IsRunning(); });
    DeskStore::Instance().Next({.Says = Outcome::Pending});
    order(100);
    CloseDialogs(game);
    order(900);
    end();
    game.Run(3);
    Scenes::Instance().OpenMainScene();
    game.Run(8);
    EXPECT_EQ(Coins(), before + 100);
  }
}

// Stores report a time-out as a refusal, and sell the product all the same.
TEST(Purchase, WhatTheStoreRefusesAndDeliversLaterBringsWhatWasOrdered) {
  HeadlessGame game({.Level = 24});
  const int before = Coins();
  for (const int coins : {900, 100}) {
    DeskStore::Instance().Next({.Says = Outcome::Refused});
    Start(FlashOffer(coins));
    CloseDialogs(game);
  }
  constexpr const char* missing = "__null__";  // as the store's library writes it
  for (const auto& [transaction, signature] : {std::pair("0", missing), {"1", "signature"}, {"2", "signature"}}) {
    const std::vector<std::string> sale{transaction, FlashOffer(0)->ProductId, "", R"({"orderId": "1"})", signature};
    Store::Instance().Answered("NativeCallPurchaseSuccess", Store::Encode(sale) + "#True");
    game.Run(1);
  }
  EXPECT_EQ(Coins(), before + 1000);
}

// The player could not buy the product again while the store holds the purchase.
TEST(Purchase, TheStoreGivesUpWhatTheServerRefusesForGood) {
  GameServer server;
  HeadlessGame game({.Level = 24, .Files = server.Settings()});
  game.Run(2);
  const int before = Coins();
  pb::ValidatePaymentResponseMessage refused;  // with neither a result nor an advice
  refused.set_transactions("none");
  server.Reply(pb::VALIDATE_PAYMENT_MSG, refused);
  Start(CoinBag());
  CloseDialogs(game);
  EXPECT_EQ(Coins(), before);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}

TEST(Purchase, NobodyHasTooMuchOfWhatHeHasPaidForButItIsReported) {
  HeadlessGame game({.Level = 24});
  const auto reports = [] {
    std::vector<std::string> all;
    for (const auto& event : DeskAnalyticsLibrary::Instance().Events())
      if (event.Name == "ExcessPurchase") all.push_back(*event.Data);
    return all;
  };
  constexpr int64_t most = std::numeric_limits<int>::max();
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, most - 500);
  Start(FlashOffer(500, {{InventoryType::UnlimitedLife, 70'000}}));
  CloseDialogs(game);
  EXPECT_THAT(reports(), testing::IsEmpty());
  Start(CoinBag());
  CloseDialogs(game);
  EXPECT_EQ(InventoryService::Instance().GetItemLongAmount(InventoryType::Coin), most + 500);
  EXPECT_THAT(reports(), ElementsAre(testing::HasSubstr(R"("excess_inventory":{"coin":500,"lives":0,)")));
}

TEST(Purchase, BoughtLivesWithoutRoomWaitInTheInbox) {
  HeadlessGame game({.Level = 24});
  auto& inventory = InventoryService::Instance();
  LifeService::Instance().TryUseLife();
  Start(FlashOffer(0, {{InventoryType::Life, 3}}));
  CloseDialogs(game);
  EXPECT_EQ(inventory.GetItemAmount(InventoryType::Life), LifeService::MaxLifeAmount());
  EXPECT_EQ(InboxService::Instance().GetCount(), 2);
}

// On a full disk, what the player has bought lies only in memory, and a kill would take it.
TEST(Purchase, TheStoreKeepsWhatADiskWithoutRoomCannotTake) {
  HeadlessGame game({.Level = 24});
  const auto goHome = [&] {
    Scenes::Instance().OpenMainScene();
    game.Run(8);
  };
  const int before = Coins();
  Start(CoinBag());
  game.RunUntil([] { return !DeskStore::Instance().Held().empty(); });
  {
    const FullDisk full;
    game.ExpectError("was not written");
    CloseDialogs(game);
    goHome();
    EXPECT_EQ(Coins(), before + 500);
    EXPECT_THAT(DeskStore::Instance().Held(), ElementsAre(CoinBag()->ProductId));
  }
  // The store does not sell the product again before it has given up the first purchase.
  Start(CoinBag());
  BillingAPIService::Instance().RetryPurchases();
  CloseDialogs(game);
  goHome();
  EXPECT_EQ(Coins(), before + 500);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}

struct Goods {
  const char* Name;
  ShopPackage (*Find)();
  bool (*AreOwned)();  // beside the coins
};
ShopPackage StarterOffer() {
  auto& offers = SingleOfferService::Instance();
  if (!offers.TryGetOffer(0)) offers.TrySetupStarterOffer();
  return offers.TryGetOffer(0)->Package();
}
// Copies of the game's data from each moment of a purchase, as far as they differ.
std::vector<std::filesystem::path> KilledPurchases(const std::filesystem::path& folder, const Goods& goods,
                                                   int& coinsBefore, int& coinsPaid) {
  HeadlessGame game({.Level = 24});
  coinsBefore = Coins();
  const ShopPackage package = goods.Find();
  coinsPaid = package->Coins;
  const auto data = game.Folder() / "data";
  const Kills kills(data, [&] {
    Start(package);
    CloseDialogs(game);
  });
  std::map<std::string, std::filesystem::path> found;
  for (int i = 0; i < kills.Count(); ++i) {
    const auto copy = data / "killed" / std::to_string(i);
    const auto database = DatabaseService::OpenChecked(copy / "ud.lvl0");
    const std::string state = SqlText(database->ExecuteObjectQuery(
        "SELECT group_concat(key || value) FROM user_properties WHERE key LIKE 'claim_%' OR key LIKE 'goods_%'"));
    const auto [place, isNew] =
        found.try_emplace(state + ReadFile(copy / "store").value_or(""), folder / std::to_string(found.size()));
    if (isNew) std::filesystem::copy(copy, place->second);
  }
  std::vector<std::filesystem::path> folders;
  for (const auto& [state, place] : found) folders.push_back(place);
  return folders;
}
class KilledPurchase : public testing::TestWithParam<Goods> {};
TEST_P(KilledPurchase, IsNeitherLostNorDoubled) {
  const auto folder = FreshFolder();
  int before = 0, paid = 0;
  const auto killed = KilledPurchases(folder, GetParam(), before, paid);
  EXPECT_GE(killed.size(), 4u) << "before it, paid, noted, granted, closed";
  for (const auto& data : killed) {
    HeadlessGame game({.Data = data});
    const bool isPaid = !DeskStore::Instance().Held().empty() || Coins() > before;
    game.Run(6);
    EXPECT_EQ(Coins(), before + (isPaid ? paid : 0)) << data;
    EXPECT_EQ(GetParam().AreOwned(), isPaid) << data;
    EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty()) << data;
  }
  std::filesystem::remove_all(folder);
}
INSTANTIATE_TEST_SUITE_P(Store, KilledPurchase,
                         testing::Values(Goods{"Coins", CoinBag,
                                               [] { return InventoryUserTypeHelper::Instance().UserTypePaid(); }},
                                         Goods{"StarterOffer", StarterOffer,
                                               [] { return UserPropertiesDao::Instance().IsStarterOfferPurchased(); }}),
                         [](const auto& info) { return info.param.Name; });
}  // namespace
}  // namespace game
