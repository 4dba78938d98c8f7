#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Tells the player that what he wanted needs an internet connection.
class NoInternetConnectionDialog final : public DialogBase {
 public:
  void Initialize(Callback<> onClose);
  void Close(bool animate = true) override;

 private:
  Ref<ActionButton> _continueButton, _closeButton;
  Callback<> _onClose;
  FIELDS(DialogBase, _continueButton, _closeButton)
};
}  // namespace game
