#include "shop/offers/SingleOfferDialog.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/billing/BillingAPIService.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/list/PackageItemsView.h"
#include "shop/offers/OfferAnalytics.h"
#include "shop/offers/PriceLoadingView.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SingleOfferDialog);

void SingleOfferDialog::Open(SingleOffer& offer, ShopTrigger trigger, Callback<> onClose) {
  if (!offer.IsAvailable()) return;
  Open(*offer.Views().At(SingleOffer::DialogKey), offer.Package(), trigger, std::move(onClose));
  GameAnalytics::SendSingleOfferShownData(
      offer, trigger == ShopTrigger::OfferDisplay ? OfferShownPlace::Display : OfferShownPlace::Popup);
  offer.OnInfoDialogShown();
}
void SingleOfferDialog::Open(const Template& view, std::shared_ptr<const OfferPackage> package, ShopTrigger trigger,
                             Callback<> onClose) {
  auto& dialog = DialogService::Instance().CreateDialog(*view.Root->Get<SingleOfferDialog>());
  dialog.Initialize(std::move(package), trigger, std::move(onClose));
  dialog.Show();
}

void SingleOfferDialog::Initialize(std::shared_ptr<const OfferPackage> package, ShopTrigger trigger,
                                   Callback<> onClose) {
  _package = std::move(package);
  _onClose = std::move(onClose);
  _title->SetText(_package->Title);
  _badge->SetActive(!_package->BadgeText.empty());
  _badgeText->SetText(_package->BadgeText);
  _coins->SetActive(_package->Coins > 0);
  _coinAmount->SetText(LocalizationUtils::ToGroupedString(_package->Coins));
  _items->Show(_package->Items);
  constexpr int64_t longest = 30 * 86400;  // what is always sold needs no clock
  _timer->Object().SetActive(_package->RemainingTime() < longest);
  _timer->Initialize([package = _package] { return package->RemainingTime(); },
                     {this, [this] { _purchaseButton->SetButtonActiveState(false); }});
  const auto showPrice = [this] { _priceText->SetText(ShopDataService::GetPriceText(*_package)); };
  showPrice();
  LogManager::LogInfo(LogTag::Offer, "Product id is {0}. Price text is {1}", _package->ProductId,
                      ShopDataService::GetPriceText(*_package));
  _pricesChanged = BillingAPIService::Instance().OnProductListReceived.Subscribe({this, showPrice});
  _priceLoading->Initialize(_package);
  _closeButton->AssignAction({this, [this] { Close(); }});
  _purchaseButton->AssignAction({this, [this, trigger] { Buy(trigger); }});
}
void SingleOfferDialog::Buy(ShopTrigger trigger) {
  if (_package->RemainingTime() <= 0) return Close();  // its tile says that the offer has ended
  const auto end = [this](const PurchaseResult& result) {
    // Whoever has paid, or may have, need not hear that the offer has ended meanwhile.
    if (PurchaseResultDialog::StateOf(result.BillingResult) != PurchaseResultDialog::State::Canceled) _onClose = {};
    if (result.BillingResult != BillingResult::None) Close();
  };
  const char* from = _package->Type == ShopPackageType::NoAds ? "OfferDialog" : "dialog";
  BasePurchaseFlowController::Start({_package, ShopType::OfferDialog, trigger, from}, {this, end});
}
void SingleOfferDialog::Close(bool animate) {
  DialogBase::Close(animate);
  if (!ScopeManager::Instance().AreScopesClosing()) _onClose();
}
}  // namespace game
