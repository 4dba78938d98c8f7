/*
 * Asks for another name and passes it on to NicknameChangeConfirmDialog; no coins are spent here.
 * The base class reads the input and calls IsNewNicknameValid, and only a valid name reaches
 * OnContinueButtonClick. There the player needs enough coins, or the shop is offered first. The
 * reason and the callbacks for success and failure travel along to the next dialog, while onClose
 * belongs to the close button alone.
 */
#include "social/nickname/ChangeNicknameDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "social/nickname/NicknameChangeConfirmDialog.h"
#include "ui/ShopService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(ChangeNicknameDialog);

void ChangeNicknameDialog::Open(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail,
                                const Callback<>& onClose, bool asOverlay) {
  auto& dialog =
      DialogService::Instance().CreateDialog<ChangeNicknameDialog>("UI/MainScene/Nickname/ChangeNicknameDialog");
  dialog.Initialize(triggerReason, std::move(onSuccess), std::move(onFail), onClose);
  dialog.Show(true, asOverlay);
}

void ChangeNicknameDialog::Initialize(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail,
                                      const Callback<>& onClose) {
  NicknameDialog::Initialize(triggerReason, std::move(onSuccess), std::move(onFail));
  // Captures a copy of onClose, because the parameter is a reference that may no longer be valid
  // when the button is pressed.
  _closeButton->AssignAction({this, [this, onClose] {
    Close();
    onClose();
  }});
  _freeText->SetActive(!HasPrice());
  ContinueButton().SetText(WithPrice(FastLocalize::Get("continue")));
}
// With a price of 100, "Continue" gets a second line with the coin sprite and 100 at 95% size. At
// a price of 0 the text comes back unchanged.
std::string ChangeNicknameDialog::WithPrice(std::string text) {
  const int price = UserService::Instance().GetNicknameChangeCost();
  return price == 0 ? text : text + fmt::format("<br><sprite name=\"coin\"><size=95%> {}", price);
}

bool ChangeNicknameDialog::HasPrice() const {
  return !UserService::Instance().IsNicknameChangeFree();
}
bool ChangeNicknameDialog::IsNewNicknameValid(const std::string& nickname) {
  // Comes before the checks of the base class, so the current name gets its own message and no
  // other.
  if (nickname == UserService::Instance().Nickname()) return ShowMessageBelow("same_nickname_warning"), false;
  return NicknameDialog::IsNewNicknameValid(nickname);
}

// With too few coins the dialog stays open and the shop gets a callback that tries again with the
// same name. The retry compares the coins with the price once more, so the player goes on only
// when they suffice. For example, 80 coins at a price of 100 lead to the shop.
void ChangeNicknameDialog::OnContinueButtonClick(const std::string& nickname) {
  if (InventoryService::Instance().Coins() < UserService::Instance().GetNicknameChangeCost())
    return ShopService::OfferCoins(ShopTrigger::NicknameChange,
                                   {this, [this, nickname](auto&) { OnContinueButtonClick(nickname); }});
  Close();
  DialogService::Instance().OpenDialog<NicknameChangeConfirmDialog>("UI/MainScene/Nickname/NicknameChangeConfirmDialog",
                                                                    nickname, _triggerReason, _onNicknameSetSuccess,
                                                                    _onNicknameSetFail);
}
}  // namespace game
