#include "shop/claim/PurchaseResultDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PurchaseResultDialog);

auto PurchaseResultDialog::StateOf(BillingResult result) -> State {
  if (result == BillingResult::Success) return State::Success;
  const bool isUnpaid = result == BillingResult::MoneyNotTaken || result == BillingResult::Canceled;
  return isUnpaid ? State::Canceled : State::Failed;
}
std::string PurchaseResultDialog::GetProtoformPath(State state, ShopPackageType type) {
  if (state != State::Success) return "Dialogs/Purchase/PurchaseResultDialog";
  const bool areCoins = type == ShopPackageType::Coin || type == ShopPackageType::CoinFrenzy;
  return areCoins ? "Dialogs/Purchase/PurchaseSuccessCoin" : "Dialogs/Purchase/PurchaseSuccessBundle";
}
void PurchaseResultDialog::Open(State state, ShopPackageType type, int bonusCoins, Callback<> onClose) {
  DialogService::Instance().OpenDialog<PurchaseResultDialog>(GetProtoformPath(state, type), state, bonusCoins,
                                                             std::move(onClose));
}

void PurchaseResultDialog::Initialize(State state, int bonusCoins, Callback<> onClose) {
  struct View {
    const char *Title, *Text;
    size_t Icon;
  };
  constexpr View views[] = {{"completed", "purchase_success", 0},
                            {"canceled", "purchase_canceled", 1},
                            {"failed_message", "purchase_not_completed", 2},
                            {"coins_added", "purchase_restored", 0},
                            {"no_connection_alert", "purchase_no_internet", 2}};
  const View& view = views[size_t(state)];
  _titleText->SetText(FastLocalize::Get(view.Title));
  _infoText->SetText(FastLocalize::Get(view.Text));
  for (size_t i = 0; i < _infoIcons.size(); ++i) _infoIcons[i]->SetActive(i == view.Icon);
  _continueButton->AssignAction({this, [this] { Close(); }});
  if (_bonusBanner) {
    _bonusBanner->SetActive(bonusCoins > 0);
    SceneObject& text = _infoText->Object();
    if (bonusCoins <= 0) text.SetLocalPosition(text.LocalPosition() - Vec3(0, 0.7f, 0));  // it also fills that place
    if (_bonusText)
      _bonusText->SetText(FastLocalize::Get("web_store_coin_bonus", LocalizationUtils::ToGroupedString(bonusCoins)));
  }
  _onClose = std::move(onClose);
}
void PurchaseResultDialog::OnCloseAnimationCompleted() {
  const auto onClose = _onClose;
  DialogBase::OnCloseAnimationCompleted();
  onClose();
}
}  // namespace game
