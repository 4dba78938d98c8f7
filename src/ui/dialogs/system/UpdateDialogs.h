#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// This version of the game is too old to go on. Only the store helps, so nothing closes it.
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
