#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
// A dialog in which coins are spent, with the player's own above it.
class PayingDialog : public DialogBase {
 public:
  void Show(bool animate = true, bool overlay = false) override;
  void SetActiveState(bool state) override;
};
}  // namespace game
