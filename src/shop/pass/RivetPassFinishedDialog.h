#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// The pass is over. Whatever the player touches brings him all that he has reached and not claimed.
class RivetPassFinishedDialog final : public DialogBase {
 public:
  void Initialize();
  void Close(bool animate = true) override;

 private:
  Ref<ActionButton> _continueButton, _closeButton;
  FIELDS(DialogBase, _continueButton, _closeButton)
};
}  // namespace game
