#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
// A dialog in which the player spends coins. It shows his coins above itself.
class PayingDialog : public DialogBase {
 public:
  void Show(bool animate = true, bool overlay = false) override;
  void SetActiveState(bool state) override;

 protected:
  virtual bool HasPrice() const { return true; }
};
}  // namespace game
