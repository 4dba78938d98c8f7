#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Asks whether the player likes the game. A player who does is led to the rating dialog of the store, and is not asked
// again.
class PreReviewDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _confirmButton, _denyButton, _quitButton;
  FIELDS(DialogBase, _confirmButton, _denyButton, _quitButton)
};
}  // namespace game
