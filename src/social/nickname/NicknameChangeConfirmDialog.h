/*
 * Declares the dialog that confirms a change of name; it keeps the caller's callbacks and a hold
 * on the input as members, because the answer to the request can come after the purchase method
 * has returned.
 */
#pragma once
#include <string>

#include "foundation/containers/LockCounter.h"
#include "ui/dialogs/PayingDialog.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class TypesetterTemplate;

// The last question before the player pays for another name.
class NicknameChangeConfirmDialog final : public PayingDialog {
 public:
  void Initialize(const std::string& nickname, const std::string& reason, const Callback<>& onSuccess,
                  const Callback<>& onFail);

 private:
  bool HasPrice() const override;
  void TryPurchaseNicknameChange(const std::string& nickname, const std::string& reason);

  Ref<ButtonWithLoadingView> _yesButton;
  Ref<ActionButton> _noButton, _closeButton;
  Ref<TypesetterTemplate> _text;
  Ref<SceneObject> _player;  // holds the player's picture
  // Used by the answer to a purchase, or passed on when the player goes back.
  Callback<> _onSuccess, _onFail;
  LockHold _inputHold;
  FIELDS(PayingDialog, _yesButton, _noButton, _closeButton, _text, _player)
};
}  // namespace game
