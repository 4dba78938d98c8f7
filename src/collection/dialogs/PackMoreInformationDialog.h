#pragma once
#include "player/InventoryType.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
class ActionButton;

// Tells what card packs are good for. Whatever shows a pack has a button that leads here.
class PackMoreInformationDialog final : public DialogBase {
 public:
  static void Open();
  // A balloon that tells how many cards are in the pack, with a button that opens the dialog.
  static GenericTooltipDisplay& CreateTooltip(const TooltipRules& rules, InventoryType pack);

  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _learnMoreButton;
  FIELDS(DialogBase, _closeButton, _learnMoreButton)
};
}  // namespace game
