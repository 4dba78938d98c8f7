#include "shop/claim/PurchaseStoreSelector.h"

#include "foundation/logging/LogManager.h"
#include "player/InventoryUserTypeHelper.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/webstore/WebStoreDataService.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "shop/webstore/XsollaActions.h"
#include "system/DeviceUtils.h"

namespace game {
void PurchaseStoreSelector::Select(const ShopPackageBase& package, const std::string& title,
                                   Callback<const Choice&> onChosen) {
  const auto& webStore = WebStoreDataService::Instance();
  const std::string& product = package.ProductId;
  const bool isForWeb = NetworkUtils::IsThereConnection() && webStore.IsWebStoreEnabledFor(package);
  if (!isForWeb || !WebStorePurchaseService::Instance().IsAvailableForWebStore(product)) {
    if (isForWeb) {
      LogManager::LogInfo(LogTag::WebPurchase, "Xsolla product not found: {}", product);
      GameAnalytics::SendXsollaActionEvent("WebFailedShow", product);
    }
    return onChosen({.Store = StoreType::Native});
  }
  const bool isFirst = !InventoryUserTypeHelper::Instance().UserWebPurchased();
  const int bonus = webStore.GetBonusCoins(package, isFirst);
  const auto choose = [product, bonus, onChosen](StoreType store) {
    GameAnalytics::SendXsollaActionEvent(store == StoreType::Web      ? "WebButton"
                                         : store == StoreType::Native ? "NativeButton"
                                                                      : "DialogExit",
                                         product);
    onChosen({.Store = store, .BonusCoins = store == StoreType::Web ? bonus : 0});
  };
  PurchaseStoreSelectionDialog::Open(
      {.Title = title,
       .PriceText = BillingAPIService::Instance().GetPriceText(product).value_or(
           WebStorePurchaseService::Instance().GetPriceText(product).value_or(ShopDataService::GetPriceText(package))),
       .BonusCoins = bonus,
       .RegularBonusCoins = webStore.GetBonusCoins(package, false),
       .IsFirstPurchase = isFirst && webStore.IsFirstPurchaseEnabled(package)},
      {&WebStorePurchaseService::Instance(), choose});
  GameAnalytics::SendXsollaActionEvent("ShowDialog", product);
}
}  // namespace game
