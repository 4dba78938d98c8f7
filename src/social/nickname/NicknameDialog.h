#pragma once
#include <string>

#include "ui/dialogs/PayingDialog.h"

namespace game {
class ButtonWithLoadingView;
class InputField;

// Base of the dialogs in which the player writes his name. What cannot stand in a name goes while he types.
class NicknameDialog : public PayingDialog {
 public:
  void Initialize(const std::string& triggerReason, Callback<> onSuccess, Callback<> onFail);
  // The player closes it by its buttons only.
  bool CloseByBackButton() override { return true; }

 protected:
  // Says what is wrong where it returns false.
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
