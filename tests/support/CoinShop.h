#pragma once
#include "foundation/scopes/ScopeManager.h"
#include "player/InventoryService.h"
#include "ui/ShopService.h"

// Replaces the game's shop: on each visit the player buys `Coins` coins, or cancels if that is 0. `Visits` tells from
// where he has come.
//   CoinShop& shop = CoinShop::Open(500);
class CoinShop final : public game::ShopService {
 public:
  static CoinShop& Open(int coins) {
    auto shop = std::make_unique<CoinShop>();
    CoinShop& opened = *shop;
    opened.Coins = coins;
    auto& scope = *game::ScopeManager::Instance().GetServiceScope(game::ServiceScopeType::ApplicationScope);
    if (game::ShopService::Find()) scope.DeregisterService<game::ShopService>();
    scope.RegisterService<game::ShopService>(std::move(shop));
    return opened;
  }
  void TriggerShopDialog(game::ShopTrigger trigger, game::PurchaseCallback onCompleted) override {
    Visits.push_back(trigger);
    if (Coins == 0) return onCompleted({game::BillingResult::Canceled});
    game::InventoryService::Instance().AddItemAmount(game::InventoryType::Coin, Coins);
    onCompleted({game::BillingResult::Success});
  }
  void FillBannerRow(const BannerRow&) override {}

  int Coins = 0;
  std::vector<game::ShopTrigger> Visits;
};
