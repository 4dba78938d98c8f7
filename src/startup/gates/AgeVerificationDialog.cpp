/*
 * Lets the player choose an age segment and hands its index on when he continues. The two button
 * lists run in parallel, so index i means the same segment in both.
 */
#include "startup/gates/AgeVerificationDialog.h"

#include "engine/scene/ComponentClass.h"
#include "startup/gates/AgeVerificationUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(AgeVerificationDialog);

void AgeVerificationDialog::Initialize() {
  for (size_t i = 0; i < _notSelectedButtons.size(); ++i)
    _notSelectedButtons[i]->AssignAction({this, [this, i] { Select(i); }});
  _continueButtonEnabled->AssignAction({this, [this] {
    AgeVerificationUtils::OnAgeVerificationComplete(int(_currentSegment));
    Close();
  }});
  for (ActionButton* button : Object().GetAllInTree<ActionButton>()) button->AssignLockCheck([] { return false; });
}

void AgeVerificationDialog::Select(size_t segment) {
  _currentSegment = segment;
  for (size_t i = 0; i < _notSelectedButtons.size(); ++i) {
    _selectedButtons[i]->Object().SetActive(i == segment);
    _notSelectedButtons[i]->Object().SetActive(i != segment);
  }
  // Segment 0 swaps in the disabled continue button and the warning; from segment 1 on, the active
  // button and the info text are shown.
  const bool isOldEnough = segment > 0;
  _continueButtonEnabled->Object().SetActive(isOldEnough);
  _continueButtonDisabled->Object().SetActive(!isOldEnough);
  _infoText->SetActive(isOldEnough);
  _warningText->SetActive(!isOldEnough);
}
}  // namespace game
