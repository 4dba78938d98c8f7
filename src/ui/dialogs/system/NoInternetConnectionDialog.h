#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// What was wanted needs a connection, and there is none.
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
