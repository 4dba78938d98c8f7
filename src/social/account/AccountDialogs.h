#pragma once
#include <functional>

#include "foundation/containers/LockCounter.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class TypesetterTemplate;

// A dialog whose button begins a sign-in or sign-out. Until that has ended or the dialog is gone, the button shows a
// loading animation, and the scene takes no input.
class AccountDialog : public DialogBase {
 public:
  // Must call `onEnded` at its end.
  using Attempt = std::function<void(Callback<> onEnded)>;

 protected:
  void Begin(ButtonWithLoadingView& button, const Attempt& attempt);

 private:
  LockHold _inputHold;
};

// Says how a sign-in or sign-out has ended.
class LoginResultDialog final : public AccountDialog {
 public:
  // After a failure the button tries again. Without `tryAgain` it closes the dialog.
  void Initialize(Attempt tryAgain = {});
  bool CloseByBackButton() override;

 private:
  Ref<ButtonWithLoadingView> _continueButton;
  Ref<ActionButton> _closeButton;
  OptionalRef<TypesetterTemplate> _level;
  FIELDS(AccountDialog, _continueButton, _closeButton, _level)
};

// Asks whether the player really wants to sign out of his account, whichever provider he has signed in with.
class SignOutConfirmDialog final : public AccountDialog {
 public:
  static void Open();
  void Initialize();

 private:
  Ref<ButtonWithLoadingView> _yesButton;
  Ref<ActionButton> _noButton, _closeButton;
  Ref<TypesetterTemplate> _level;
  FIELDS(AccountDialog, _yesButton, _noButton, _closeButton, _level)
};
}  // namespace game
