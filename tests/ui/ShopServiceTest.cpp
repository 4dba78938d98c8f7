#include "ui/ShopService.h"

#include <gmock/gmock.h>

#include "foundation/scopes/Scenes.h"
#include "levels/dialogs/BuyBoosterDialog.h"
#include "levels/dialogs/OutOfLivesDialog.h"
#include "mainscene/MainSceneUI.h"
#include "player/LifeService.h"
#include "tests/support/CoinShop.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
using testing::ElementsAre;

struct ShopServiceTest : testing::Test {
  ShopServiceTest() { Inventory.SetItemAmount(InventoryType::Coin, 0); }
  HeadlessGame Game{{.Level = 12}};
  CoinShop& Shop = CoinShop::Open(0);
  InventoryService& Inventory = InventoryService::Instance();
};

TEST_F(ShopServiceTest, WhoLacksCoinsBuysSomeAndGetsHisBooster) {
  Inventory.SetItemAmount(InventoryType::LightningBooster, 0);
  BuyBoosterDialog::Open(InventoryType::LightningBooster);
  Game.TapInDialog("Content/Buy");
  EXPECT_TRUE(Game.TopDialog<BuyBoosterDialog>()) << "he has come back without coins";
  Shop.Coins = 500;
  Game.TapInDialog("Content/Buy");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Inventory.GetItemAmount(InventoryType::LightningBooster), 3);
  EXPECT_EQ(Inventory.Coins(), 380);
  EXPECT_THAT(Shop.Visits, testing::Each(ShopTrigger::LightningBoosterPurchase));
}

TEST_F(ShopServiceTest, WhoComesForLivesPaysThemHimself) {
  while (LifeService::Instance().TryUseLife()) Game.Run(0.1);
  Shop.Coins = 500;
  OutOfLivesDialog::Open(ShownFromType::Prelevel);
  Game.TapInDialog("Content/Refill");
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_EQ(Inventory.Coins(), 500) << "he may have bought free lives instead";
  EXPECT_THAT(Shop.Visits, ElementsAre(ShopTrigger::RefillPrelevel));
}

TEST_F(ShopServiceTest, TheCounterAtHomeLeadsToTheShop) {
  Scenes::Instance().OpenMainScene();
  Game.RunUntilSceneIsOpen();
  Game.Run(1);
  Game.Tap(*MainSceneUI::Instance().Object().Find("Home/TopPanel/Coins/ShopButton"));
  EXPECT_THAT(Shop.Visits, ElementsAre(ShopTrigger::Shop));
}
}  // namespace
}  // namespace game
