#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Tells the player that somebody has moved the clock of the device, which has cost him his lives.
class TimeHackWarningDialog final : public DialogBase {
 public:
  // Takes the lives, and says so on the home screen.
  static void RegisterFlowTask();
  void Initialize();

 private:
  Ref<ActionButton> _continueButton;
  FIELDS(DialogBase, _continueButton)
};
}  // namespace game
