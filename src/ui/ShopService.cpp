/*
 * Finds the shop in the application scope and sends players who lack coins there, or shows the
 * lack of coins if there is no shop.
 */
#include "ui/ShopService.h"

#include "foundation/scopes/ScopeManager.h"
#include "ui/dialogs/DialogService.h"

namespace game {
ShopService* ShopService::Find() {
  return ScopeManager::FindService<ShopService>(ServiceScopeType::ApplicationScope);
}

void ShopService::OfferCoins(ShopTrigger trigger, PurchaseCallback onBought) {
  ShopService* shop = Find();
  if (!shop) return DialogService::Instance().ShowLackOfCoins();
  shop->TriggerShopDialog(trigger, {shop, [onBought](const PurchaseResult& result) {
    // The shop also reports purchases that failed, and those must not reach the caller.
    if (result.IsPurchaseSuccessful()) onBought(result);
  }});
}
}  // namespace game
