#include "shop/offers/SingleOfferDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/list/PackageItemsView.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SingleOfferDialog);

void SingleOfferDialog::Open(SingleOffer& offer, ShopTrigger trigger) {
  const auto view = offer.View(SingleOffer::DialogKey);
  if (!offer.IsAvailable() || !view) return;
  auto& dialog = DialogService::Instance().CreateDialog(*view->Root->Get<SingleOfferDialog>());
  dialog.Initialize(offer, trigger);
  dialog.Show();
}

void SingleOfferDialog::Initialize(SingleOffer& offer, ShopTrigger trigger) {
  _package = offer.Package();
  _title->SetText(_package->Title);
  _badge->SetActive(!_package->BadgeText.empty());
  _badgeText->SetText(_package->BadgeText);
  _coins->SetActive(_package->Coins > 0);
  _coinAmount->SetText(LocalizationUtils::ToGroupedString(_package->Coins));
  _items->Show(_package->Items);
  _timer->Initialize([package = _package] { return package->RemainingTime(); }, {});
  const auto showPrice = [this] { _priceText->SetText(ShopDataService::GetPriceText(*_package)); };
  showPrice();
  _pricesChanged = BillingAPIService::Instance().OnProductListReceived.Subscribe({this, showPrice});
  _closeButton->AssignAction({this, [this] { Close(); }});
  _purchaseButton->AssignAction({this, [this, trigger] { Buy(trigger); }});
  offer.OnInfoDialogShown();
}
void SingleOfferDialog::Buy(ShopTrigger trigger) {
  BasePurchaseFlowController::Start({_package, ShopType::OfferDialog, trigger, "dialog"},
                                    {this, [this](const PurchaseResult& result) {
                                       if (result.IsPurchaseSuccessful()) Close();
                                     }});
}
}  // namespace game
