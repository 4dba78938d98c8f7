#include "shop/offers/PriceLoadingView.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/webstore/WebStoreDataService.h"
#include "shop/webstore/WebStorePurchaseService.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PriceLoadingView);

// The web store also sells on a phone whose own store is out of reach.
static bool IsSold(const ShopPackageBase& package) {
  return BillingAPIService::Instance().GetBillingProduct(package.ProductId) ||
         (WebStorePurchaseService::Instance().IsAvailableForWebStore(package.ProductId) &&
          WebStoreDataService::Instance().IsWebStoreEnabledFor(package));
}

void PriceLoadingView::Initialize(ShopPackage package) {
  // Goes on while another dialog covers this one.
  Routines::Instance().Start(WaitForPrice(std::move(package)), {this, {}});
}
Routine PriceLoadingView::WaitForPrice(ShopPackage package) {
  const auto isSold = [package] { return IsSold(*package); };
  if (isSold()) co_return;
  ShowLoading(true);
  // A store that was out of reach tells its prices only when it is asked again, and without one nobody can buy.
  while (!isSold()) {
    OnDemandOfferSaleData::Instance().PerformQuery(package->ProductId);
    constexpr double pause = 5;
    const double next = Clock::Instance().RealTime() + pause;
    co_await Until([isSold, next] { return isSold() || Clock::Instance().RealTime() >= next; });
  }
  ShowLoading(false);
}
// The button is disabled and not only busy, because a dialog makes all its buttons free when it has opened.
void PriceLoadingView::ShowLoading(bool show) {
  _button->SetEnabled(!show);
  _price->SetActive(!show);
  _wheel->Show(show);
}
}  // namespace game
