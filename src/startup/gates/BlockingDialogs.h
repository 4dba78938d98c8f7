#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
// Ends the play: it has no buttons, and a level below it stands still. Only the server's next answer closes it.
class BlockingDialog : public DialogBase {
 public:
  using DialogBase::Show;
  void Show(bool animate = true, bool overlay = false) override;
  bool CloseByBackButton() override { return false; }
};

// The game is not offered where the player is.
class CountryRestrictionDialog final : public BlockingDialog {};
// The player has broken the rules.
class FullBannedDialog final : public BlockingDialog {};
}  // namespace game
