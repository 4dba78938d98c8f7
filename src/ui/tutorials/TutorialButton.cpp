/*
 * Opens the dialog from the template path at each click; the object must already carry an
 * ActionButton when Created runs.
 */
#include "ui/tutorials/TutorialButton.h"

#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"

namespace game {
COMPONENT(TutorialButton);

void TutorialButton::Created() {
  Object().Get<ActionButton>()->AssignAction(
      {this, [this] { DialogService::Instance().OpenDialog<GenericStepTutorialDialog>(_tutorial); }});
}
}  // namespace game
