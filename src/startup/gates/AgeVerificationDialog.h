#pragma once
#include <vector>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;

// Asks for the player's age if the law wants it. The youngest cannot go on. The dialog works while input is locked,
// because it comes before all else.
class AgeVerificationDialog final : public DialogBase {
 public:
  void Initialize();
  bool CloseByBackButton() override { return false; }

 private:
  void Select(size_t segment);

  // One for each age, from the youngest: as it looks when it is chosen, and when it is not.
  std::vector<Ref<ActionButton>> _selectedButtons, _notSelectedButtons;
  Ref<ActionButton> _continueButtonEnabled, _continueButtonDisabled;
  Ref<SceneObject> _infoText, _warningText;
  size_t _currentSegment = 0;
  FIELDS(DialogBase, _selectedButtons, _notSelectedButtons, _continueButtonEnabled, _continueButtonDisabled, _infoText,
         _warningText)
};
}  // namespace game
