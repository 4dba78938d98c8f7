#include "social/account/AccountDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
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

// PENDING(social/account): UserLoginService.ShowLoginResultDialog opens it; both buttons forget the last sign-in with
// its ConsumeLastLoginAction
void LoginResultDialog::Initialize(Attempt tryAgain) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _continueButton->AssignAction(
      {this, [this, tryAgain = std::move(tryAgain)] { tryAgain ? Begin(*_continueButton, tryAgain) : Close(); }});
}

// PENDING(social/account): the settings open it, with UserLoginService.StartSignOut
void SignOutConfirmDialog::Initialize(Attempt signOut) {
  for (const auto& button : {_noButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
  _yesButton->AssignAction({this, [this, signOut = std::move(signOut)] { Begin(*_yesButton, signOut); }});
}
}  // namespace game
