#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class DeactivatableActionButton;

// Shows how three of a kind vanish, again and again. The button works when the player has seen it once.
class MatchTutorialDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Routine WaitForExample();
  Ref<DeactivatableActionButton> _continueButton;
  FIELDS(DialogBase, _continueButton)
};
}  // namespace game
