#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;

// Invites the player: the next won level brings him into the race.
class HelmetRushJoinDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _continueButton;
  Ref<DialogTimer> _timer;
  FIELDS(DialogBase, _closeButton, _continueButton, _timer)
};
}  // namespace game
