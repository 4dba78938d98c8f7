#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// The back key on the home screen asks whether the player wants to leave the game.
class QuitGameDialog : public DialogBase {
 public:
  static void Open();
  void Initialize();

 private:
  Ref<ActionButton> _yesButton, _noButton, _quitButton;
  FIELDS(DialogBase, _yesButton, _noButton, _quitButton)
};
}  // namespace game
