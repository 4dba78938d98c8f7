#include "ui/tutorials/MatchTutorialDialog.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MatchTutorialDialog);

// A task of the scene, because it must go on while another dialog covers this one: only its button closes this dialog.
void MatchTutorialDialog::Initialize() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, WaitForExample());
}
Routine MatchTutorialDialog::WaitForExample() {
  constexpr float minWaitTime = 2.65f;
  _continueButton->SetButtonActiveState(false);
  co_await Seconds(minWaitTime);
  _continueButton->SetButtonActiveState(true);
  _continueButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
