#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Bars the way of a player who is too young. Only AgeVerificationService closes it.
class AgeRestrictionDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  bool CloseByBackButton() override { return false; }

 private:
  Ref<ActionButton> _termsOfServiceButton, _privacyButton;
  FIELDS(DialogBase, _termsOfServiceButton, _privacyButton)
};
}  // namespace game
