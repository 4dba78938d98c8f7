#include "shop/offers/PriceLoadingView.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PriceLoadingView);

void PriceLoadingView::Initialize(const std::string& productId) {
  // Goes on while another dialog covers this one.
  Routines::Instance().Start(WaitForPrice(productId), {this, {}});
}
Routine PriceLoadingView::WaitForPrice(std::string productId) {
  const auto isKnown = [productId] { return BillingAPIService::Instance().GetPriceText(productId).has_value(); };
  if (isKnown()) co_return;
  ShowLoading(true);
  // A store that was out of reach tells its prices only when it is asked again, and without one nobody can buy.
  while (!isKnown()) {
    OnDemandOfferSaleData::Instance().PerformQuery(productId);
    constexpr double pause = 5;
    const double next = Clock::Instance().RealTime() + pause;
    co_await Until([isKnown, next] { return isKnown() || Clock::Instance().RealTime() >= next; });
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
