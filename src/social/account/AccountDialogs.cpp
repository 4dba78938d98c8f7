#include "social/account/AccountDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/InventoryService.h"
#include "social/account/UserLoginService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(LoginResultDialog);
COMPONENT(SignOutConfirmDialog);

void AccountDialog::Begin(ButtonWithLoadingView& button, const Attempt& attempt) {
  button.ShowLoading(true);
  _inputHold = Scenes::Instance().ActiveInput()->HoldInput();
  attempt({this, [this, &button] {
    _inputHold.Release();
    button.ShowLoading(false);
  }});
}

static std::string Level() {
  return std::to_string(InventoryService::Instance().CurrentLevel());
}

void LoginResultDialog::Initialize(Attempt tryAgain) {
  if (_level) _level->SetText(Level());
  _closeButton->AssignAction({this, [this] {
    UserLoginService::Instance().ConsumeLastLoginAction();
    Close();
  }});
  _continueButton->AssignAction({this, [this, tryAgain = std::move(tryAgain)] {
    UserLoginService::Instance().ConsumeLastLoginAction();
    tryAgain ? Begin(*_continueButton, tryAgain) : Close();
  }});
}
bool LoginResultDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}

void SignOutConfirmDialog::Open() {
  DialogService::Instance().OpenDialog<SignOutConfirmDialog>("Dialogs/Login/SignOutConfirmDialog");
}
void SignOutConfirmDialog::Initialize() {
  _level->SetText(Level());
  for (const auto& button : {_noButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
  _yesButton->AssignAction({this, [this] {
    Begin(*_yesButton, [](const Callback<>& onEnded) { UserLoginService::Instance().SignOut(onEnded); });
  }});
}
}  // namespace game
