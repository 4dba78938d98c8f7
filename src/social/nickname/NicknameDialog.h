#pragma once
#include <string>

#include "ui/dialogs/PayingDialog.h"

namespace game {
class ButtonWithLoadingView;
class InputField;

// Base of the dialogs in which the player writes his name. Characters that a name cannot have vanish while he types.
class NicknameDialog : public PayingDialog {
 public:
  void Initialize(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail);
  // The back button does nothing: the player closes the dialog by its own buttons.
  bool CloseByBackButton() override { return true; }

 protected:
  // Shows what is wrong before it returns false.
  virtual bool IsNewNicknameValid(const std::string& nickname);
  // The player wants this name, which is valid.
  virtual void OnContinueButtonClick(const std::string& nickname) = 0;

  static void ShowMessage(std::string_view term);
  static void ShowMessageBelow(std::string_view term);
  ButtonWithLoadingView& ContinueButton() const;

  std::string _triggerReason;
  Callback<> _onNicknameSetSuccess, _onNicknameSetFail;

 private:
  void OnUpdateNickname();

  Ref<ButtonWithLoadingView> _continueButton;
  Ref<InputField> _inputField;
  Subscription _typed;
  FIELDS(PayingDialog, _continueButton, _inputField)
};
}  // namespace game
