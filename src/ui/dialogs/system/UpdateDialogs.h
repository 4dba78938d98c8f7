#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Tells the player that this version of the game is too old. He must update it, so nothing closes the dialog.
class ForcedUpdateDialog final : public DialogBase {
 public:
  void Initialize();
  bool CloseByBackButton() override { return false; }

 private:
  Ref<ActionButton> _updateButton;
  FIELDS(DialogBase, _updateButton)
};

// Tells that there is a newer version, which the player may install or ignore.
class SoftUpdateDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _updateButton, _closeButton;
  FIELDS(DialogBase, _updateButton, _closeButton)
};
}  // namespace game
