#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;

// Tells a player who was thrown out of the treasure cave when he may enter again.
class TreasureCaveCooldownDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _continueButton;
  Ref<DialogTimer> _timer;
  FIELDS(DialogBase, _closeButton, _continueButton, _timer)
};
}  // namespace game
