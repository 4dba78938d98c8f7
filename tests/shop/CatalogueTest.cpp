// What the shop shows to whom.
#include <gmock/gmock.h>

#include "database/dao/AbTestDaos.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/catalogue/ShopDataService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
std::string Shown(const ShopPlace& place) {
  std::string names;
  for (const ShopEntry& entry : ShopDataService::LoadShopPackageList(place)) {
    const std::string& id = entry.Package->ProductId;
    names += (names.empty() ? "" : " ") + id.substr(id.rfind('.') + 1);
  }
  return names;
}

struct Visit {
  const char* Name;
  ShopType Type;
  ShopTrigger Trigger;
  int Coins;
  bool HasPaid;
  const char* Shown;
};
class ShopVisit : public testing::TestWithParam<Visit> {};
TEST_P(ShopVisit, ShowsWhatHelps) {
  const Visit& visit = GetParam();
  ServiceWorld world;
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, visit.Coins);
  InventoryUserTypeHelper::Instance().SetUserTypePaid(visit.HasPaid);
  EXPECT_EQ(Shown({visit.Type, visit.Trigger}), visit.Shown);
}
using enum ShopType;
using enum ShopTrigger;
INSTANTIATE_TEST_SUITE_P(
    Shop, ShopVisit,
    testing::Values(
        Visit{"LookingAround", ShopPage, ShopTrigger::Shop, 0, false,
              "bundle0 bundle1 bundle2 bundle3 bundle4 bundle5 coin0 coin1 coin2 coin3 coin4 coin5"},
        Visit{"WhoPaysSeesTheLargestFirst", ShopPage, ShopTrigger::Shop, 0, true,
              "bundle5 bundle4 bundle3 bundle2 bundle1 bundle0 coin0 coin1 coin2 coin3 coin4 coin5"},
        Visit{"NoMagnetAndNoCoins", ShopDialogShort, MagnetBoosterPurchase, 0, false, "bundle1 bundle2 coin1 coin2"},
        Visit{"AFewCoinsAreMissing", ShopDialogShort, MagnetBoosterPurchase, 200, false, "bundle0 bundle1 coin0 coin1"},
        Visit{"AFounderSeesAllCoins", ShopDialogFull, TeamCreate, 0, false,
              "bundle0 bundle1 bundle2 bundle3 bundle4 bundle5 coin0 coin1 coin2 coin3 coin4 coin5"}),
    [](const auto& info) { return info.param.Name; });

// Offers come and go, and what was paid for them must still be known.
TEST(Catalogue, ProductsOfOffersTellTheirPriceAndWorth) {
  const std::string prefix = "net.tarvogames.morvik.";
  ServiceWorld world;
  const ShopPackage package = ShopDataService::GetPackageToClaim(prefix + "coinfrenzy_40");
  EXPECT_EQ(package->Type, ShopPackageType::CoinFrenzy);
  EXPECT_EQ(package->Coins, 2500);
  EXPECT_EQ(package->DefaultPrice, "39.99");
  EXPECT_THAT(package->Items, testing::Contains(RewardData{InventoryType::UnlimitedLife, 6 * 3600}));
  for (const char* unknown : {"coin1", "rivetpass", "offer", "toys_5", "bundle2.test"})
    EXPECT_FALSE(OnDemandOfferSaleData::Read(prefix + unknown)) << unknown;
  EXPECT_EQ(ShopDataService::GetPackageToClaim(prefix + "bundle2.test")->Coins, 1000);
  EXPECT_EQ(CreatePriceText("9,99", "BRL"), "9,99 BRL");
  EXPECT_EQ(CreatePriceText("0.99", "usd"), "$0.99");
}

// When the game begins anew, the store is asked for prices before the player's tests are known.
TEST(Catalogue, SellsThePackagesOfATestAlsoAfterASignIn) {
  HeadlessGame game({.Level = 24});
  AbTestDao::Instance().InsertOrUpdateAbTestEntry(
      {.Id = 9,
       .AbType = "shop",
       .AbData =
           R"({"coins": [{"bundle_id": "net.tarvogames.morvik.coin5.more", "coins": 12000, "default_price": "99.99"}]})"});
  ScopeManager::Instance().WaitAndRestart();
  game.Run(1);
  game.RunUntilSceneIsOpen();
  game.RunUntil([] { return Shown({ShopPage, ShopTrigger::Shop}) == "more"; });
}
}  // namespace
}  // namespace game
