#include "shop/list/ShopEntryBase.h"

#include "engine/scene/Template.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "ui/interactables/ActionButton.h"

namespace game {
ShopEntryBase& ShopEntryBase::Original(const ShopEntry& entry) {
  const Template& original = entry.Downloaded ? *entry.Downloaded : Template::At(entry.Protoform);
  auto* view = original.Root->Get<ShopEntryBase>();
  Assert(view, "this is no view of a package: " + entry.Protoform);
  return *view;
}

void ShopEntryBase::Initialize(const std::shared_ptr<ShopEntryData>& data) {
  _data = data;
  const auto showPrice = [this] { _priceText->SetText(PriceText()); };
  showPrice();
  _pricesChanged = BillingAPIService::Instance().OnProductListReceived.Subscribe({this, showPrice});
  _purchaseButton->AssignAction({this, [this] { OnPurchaseButton(); }});
  CreateInnerViews(*data->Package);
  SortingExtensions::AddSortingOffset(Object(), data->SortingOffset);
}
void ShopEntryBase::OnRecycle() {
  _pricesChanged.End();
  _data.reset();
  PoolableScrollEntryView::OnRecycle();
}

std::string ShopEntryBase::PriceText() const {
  return ShopDataService::GetPriceText(*_data->Package);
}
void ShopEntryBase::SetButtonActiveState(bool isActive) {
  _purchaseButton->SetButtonActiveState(isActive);
}
void ShopEntryBase::OnPurchaseButton() {
  BasePurchaseFlowController::Start({_data->Package, _data->Place.Type, _data->Place.Trigger, _data->Place.From},
                                    _data->OnPurchaseResult);
}
}  // namespace game
