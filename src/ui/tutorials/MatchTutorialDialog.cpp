#include "ui/tutorials/MatchTutorialDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MatchTutorialDialog);

Routine MatchTutorialDialog::WaitForExample() {
  constexpr float minWaitTime = 2.65f;
  _continueButton->SetButtonActiveState(false);
  co_await Seconds(minWaitTime);
  _continueButton->SetButtonActiveState(true);
  _continueButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
