// Offers: they come to whom they help, are sold once, and go.
#include <SpecialOffer/getSpecialOfferInfoResponseMessage.pb.h>
#include <gmock/gmock.h>

#include "backend/GameBackendService.h"
#include "database/dao/NoAdsOfferDao.h"
#include "database/dao/OfferDaos.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/Desk.h"
#include "engine/desk/DeskStore.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "foundation/scopes/Scenes.h"
#include "gameplay/offers/EgoCountService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/InventoryService.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/PurchaseStoreSelectionDialog.h"
#include "shop/flash/FlashOfferService.h"
#include "shop/list/PackageItemsView.h"
#include "shop/list/ShopEntryBase.h"
#include "shop/offers/NoAdsOfferService.h"
#include "shop/offers/OfferCommands.h"
#include "shop/offers/SingleOfferDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveServer.h"
#include "tests/support/ServiceWorld.h"
#include "ui/FadingAndFloatingText.h"

namespace game {
namespace {
int Coins() {
  return InventoryService::Instance().Coins();
}
SingleOffer* StarterOffer() {
  return SingleOfferService::Instance().TryGetOffer(0);
}

TEST(Offers, TheStarterOfferOpensByItselfAndIsSoldOnce) {
  HeadlessGame game({.Level = 6});
  SingleOfferService::Instance().OnLevelWon(3);
  Scenes::Instance().OpenMainScene();
  game.RunUntil([] { return HeadlessGame::TopDialog<SingleOfferDialog>(); });
  const int before = Coins();
  game.TapInDialog("Content/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  game.TapInDialog("Content/Continue");
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Coins(), before + 400);
  EXPECT_EQ(StarterOffer()->GetState(), OfferState::Purchased);
  Scenes::Instance().OpenMainScene();
  game.Run(3);
  EXPECT_FALSE(StarterOffer());
  SingleOfferService::Instance().TrySetupStarterOffer();
  EXPECT_FALSE(StarterOffer()) << "never again";
}

// Whoever looks at an offer until it is over hears why it goes.
TEST(Offers, EndedOnesLeaveTheHomeScreen) {
  HeadlessGame game({.Level = 6});
  const auto open = [&] {
    SingleOfferService::Instance().TrySetupStarterOffer(TimeService::Instance().CurrentTimeInSeconds() + 60);
    Scenes::Instance().OpenMainScene();
    game.RunUntil([] { return HeadlessGame::TopDialog<SingleOfferDialog>(); });
  };
  const auto endOffer = [&] {
    game.Frame(60);
    EXPECT_EQ(StarterOffer()->GetState(), OfferState::NotAvailable);
  };
  const auto isShown = [] {
    return MenuDisplayService::Instance().FindDisplay(DisplayType::StarterOffer)->Object().IsActive();
  };
  const auto isExplained = [] {
    return MainSceneUI::Instance().Object().GetInTree<FadingAndFloatingText>()->Object().IsActive();
  };
  for (const char* button : {"Content/Close", "Content/Buy"}) {
    open();
    endOffer();
    game.TapInDialog(button);
    EXPECT_FALSE(isShown());
    EXPECT_TRUE(isExplained()) << button;
  }

  open();
  game.TapInDialog("Content/Close");
  endOffer();
  game.Run(1);
  EXPECT_TRUE(isShown()) << "it says that it is finished";
  game.Engine().NotifyPause(true);
  game.Frame();
  game.Engine().NotifyPause(false);
  game.Frame();
  EXPECT_FALSE(isShown());

  open();
  game.TapInDialog("Content/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  endOffer();
  game.TapInDialog("Content/Continue");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_FALSE(isExplained()) << "it is his";
}

SceneObject& ShowInDialog(const std::shared_ptr<const OfferPackage>& offer) {
  SingleOfferDialog::Open(Template::At("Offers/Dialog"), offer, ShopTrigger::OfferDisplay);
  return *HeadlessGame::TopDialog<SingleOfferDialog>()->Object().Find("Content/Buy");
}
SceneObject& ShowOnBanner(const std::shared_ptr<const OfferPackage>& offer) {
  auto& banner = Instantiate<ShopEntryBase>("UI/FlashOffer/FlashOfferBanner");
  banner.Initialize(std::make_shared<ShopEntryData>(offer, ShopPlace{}, PurchaseCallback(), 0));
  return *banner.Object().Find("Buy");
}
// Nobody buys what has no price yet. But the offer must not miss its sale because the store was out of reach at first.
TEST(Offers, AreSoldOnceTheStoreTellsTheirPrices) {
  HeadlessGame game({.Level = 6});
  auto& store = DeskStore::Instance();
  int price = 0;
  for (auto* show : {ShowInDialog, ShowOnBanner})
    for (const bool hasEnded : {false, true}) {
      const auto offer = std::make_shared<OfferPackage>();
      offer->Type = ShopPackageType::SpecialOffer;
      offer->ProductId = fmt::format("net.tarvogames.morvik.offer_{}", price += 5);
      SCOPED_TRACE(offer->ProductId);
      offer->Coins = 100;
      offer->EndTime = TimeService::Instance().CurrentTimeInSeconds() + (hasEnded ? 2 : 1000);
      const int before = Coins();
      store.SetOpen(false);
      const Ref buy = &show(offer);
      game.Run(3);
      game.Tap(*buy);
      EXPECT_FALSE(BasePurchaseFlowController::IsRunning());

      store.SetOpen(true);
      game.Run(6);
      EXPECT_EQ(
          buy->Find("Face")->Get<SpriteRenderer>()->Sprite() == Resources::Instance().Load<Sprite>("Kit/ButtonGrey"),
          hasEnded);
      game.Tap(*buy);
      game.Run(3);
      if (HeadlessGame::TopDialog<PurchaseResultDialog>()) game.TapInDialog("Content/Continue");
      EXPECT_EQ(Coins(), before + (hasEnded ? 0 : 100));
      if (buy) buy->Parent()->Destroy();  // the banner stays after a purchase
    }
}

// Some phones have no store of their own that works, and their players buy in the web store.
TEST(Offers, AreSoldWhereOnlyTheWebStoreKnowsThem) {
  LiveServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const auto offer = std::make_shared<OfferPackage>();
  offer->Type = ShopPackageType::SpecialOffer;
  offer->ProductId = "net.tarvogames.morvik.offer_15";
  offer->EndTime = TimeService::Instance().CurrentTimeInSeconds() + 1000;
  const auto query = [&] { OnDemandOfferSaleData::Instance().PerformQuery(offer->ProductId); };
  query();
  game.RunUntil([&] { return WebStorePurchaseService::Instance().IsAvailableForWebStore(offer->ProductId); });
  Desk::Instance().SetPrices([](const std::string&) { return ""; });
  query();
  game.RunUntil([&] { return !BillingAPIService::Instance().GetPriceText(offer->ProductId); });
  ShowInDialog(offer);
  game.TapInDialog("Content/Buy");
  EXPECT_TRUE(HeadlessGame::TopDialog<PurchaseStoreSelectionDialog>());
}

// Tries to buy the starter offer, which is not sold to him.
void ExpectRefusal(const GameServer& server) {
  HeadlessGame game({.Level = 6, .Files = server.Settings()});
  SingleOfferService::Instance().TrySetupStarterOffer();
  game.Run(2);
  ASSERT_TRUE(StarterOffer());
  const int before = Coins();
  BillingResult told = BillingResult::None;
  BasePurchaseFlowController::Start({StarterOffer()->Package(), ShopType::OfferDialog, ShopTrigger::OfferDisplay},
                                    {&game.Root(), [&](const PurchaseResult& result) { told = result.BillingResult; }});
  game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
  game.TapInDialog("Content/Continue");
  game.RunUntil([] { return !BasePurchaseFlowController::IsRunning(); });
  EXPECT_EQ(told, BillingResult::Canceled);
  EXPECT_EQ(Coins(), before);
  EXPECT_THAT(DeskStore::Instance().Held(), testing::IsEmpty());
}
TEST(Offers, WhatAnotherDeviceHasBoughtCostsNothing) {
  GameServer server;
  pb::GetSpecialOfferInfoResponseMessage bought;
  bought.add_purchasedofferids(0);
  server.Reply(pb::GET_SPECIAL_OFFER_INFO_MSG, bought);
  ExpectRefusal(server);
}
TEST(Offers, NobodyWaitsForAServerThatDoesNotKnowHimYet) {
  ExpectRefusal(GameServer(false));
}

// The server may send an offer at each home screen, after the game has chosen what it shows there.
TEST(Offers, WhatTheServerChangesOutlastsTheNextLevel) {
  GameServer server;
  HeadlessGame game({.Level = 30, .Files = server.Settings()});
  const auto offer = [] { return SpecialOfferDao::Instance().FindByPrimaryKey(7); };
  const auto levelsWithoutIt = [&](int version) {
    pb::GetOffersInfoResponseMessage answer;
    auto& sent = *answer.add_offers();
    sent.set_id(7);
    sent.set_version(version);
    sent.set_offertype(1);
    sent.set_dlckey("StarterOffer");
    sent.set_startdate(10'000);
    sent.set_enddate(2'000'000'000);
    sent.set_data(
        R"({"force_open_try": -1, "priority": 5.0, "segment_data": {"product_id": "net.tarvogames.morvik.offer_10",
                      "offer_content": [{"inventory_type": 2, "amount": 900}]}})");
    server.Reply(pb::GET_OFFERS_INFO_MSG, answer);
    Scenes::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
    game.Run(2);
    SingleOfferService::Instance().OnLevelEnd();
    return offer()->TryCountWithoutShown;
  };
  EXPECT_EQ(levelsWithoutIt(1), 1);
  EXPECT_EQ(levelsWithoutIt(1), 2);
  EXPECT_EQ(levelsWithoutIt(2), 1) << "another one";
  EXPECT_EQ(offer()->Version, 2);
  EXPECT_EQ(offer()->Priority, 5);
}

TEST(Offers, OnlyTheLastStateOfTheStarterOfferWaitsForTheServer) {
  ServiceWorld world;
  for (const bool isPurchased : {false, true})
    GameBackendService::Instance().Send(std::make_shared<SetStarterOfferStateCommand>(500, isPurchased));
  const auto waiting = PriorityCommandMetaDao::Instance().GetAllEntries();
  ASSERT_EQ(waiting.size(), 1u);
  EXPECT_EQ(waiting.front()->Data, R"({"finish_time":500,"is_purchased":true})");
}

TEST(Offers, TheServerCanTakeTheOneWithoutAdsBack) {
  const HeadlessGame game({.Level = 30});
  auto& offer = NoAdsOfferService::Instance();
  offer.OnNoAdsInfoReceived(R"({"segment_data": {"product_id": "net.tarvogames.morvik.noads_5"}})", 3);
  EXPECT_TRUE(offer.Package());
  offer.OnNoAdsInfoReceived("", 4);
  EXPECT_FALSE(offer.Package());
  EXPECT_EQ(NoAdsOfferDao::Instance().Version(), 4) << "which need not be said again";
}

struct Need {
  const char* Name;
  int Level, Coins, Fails;
  bool IsHelped;
};
class FlashOffer : public testing::TestWithParam<Need> {};
TEST_P(FlashOffer, ComesToWhoHasGoneWithout) {
  const Need& need = GetParam();
  ServiceWorld world;
  auto& offers = FlashOfferService::Instance();
  offers.Initialize();
  InventoryService::Instance().SetCurrentLevel(need.Level);
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, need.Coins);
  UserPropertiesDao::Instance().NonBoughtTimeEgoCountBeforeLevelWin.Set(need.Fails);
  for (int i = 0; i < need.Fails; ++i) EgoCountService::Instance().OnIncreaseTimeEgoCount();
  const auto offer = offers.TryGetFlashOfferAndSetAsSeen(ShopTrigger::TimeEGO, 100);
  EXPECT_EQ(bool(offer), need.IsHelped);
  if (!offer) return;
  EXPECT_TRUE(offer->FreeContent) << "he goes on with it";
  EXPECT_FALSE(offers.TryGetFlashOfferAndSetAsSeen(ShopTrigger::TimeEGO, 100)) << "not twice a day";
}
INSTANTIATE_TEST_SUITE_P(Shop, FlashOffer,
                         testing::Values(Need{"HeLacksCoins", 40, 80, 3, true}, Need{"HeCanPay", 40, 100, 3, false},
                                         Need{"HeIsNew", 20, 80, 3, false},
                                         Need{"HeHasSeldomFailed", 40, 80, 2, false}),
                         [](const auto& info) { return info.param.Name; });

// A second row would lie on the coins and below the button.
TEST(Offers, ShowManyThingsInOneRow) {
  HeadlessGame game({.Level = 24});
  const std::vector<RewardData> things{{InventoryType::MagnetBooster, 3},    {InventoryType::UndoBooster, 3},
                                       {InventoryType::ShuffleBooster, 3},   {InventoryType::FreezeBooster, 3},
                                       {InventoryType::UnlimitedLife, 7200}, {InventoryType::NoAds, 1}};
  for (const char* view : {"Offers/ShopEntry", "Offers/Banner", "Offers/Dialog", "UI/FlashOffer/FlashOfferBanner"}) {
    SceneObject& offer = Instantiate(view, &game.Root());
    auto& items = *offer.GetInTree<PackageItemsView>();
    items.Show(things);
    for (const auto& item : items.Object().Children())
      if (item->IsActive()) EXPECT_EQ(item->LocalPosition().y, 0) << view;
    EXPECT_FALSE(items.Object().Child(5).IsActive()) << "no ads are nothing to look at";
    offer.DestroyNow();
  }
}
}  // namespace
}  // namespace game
