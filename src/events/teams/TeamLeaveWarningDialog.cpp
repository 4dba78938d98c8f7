#include "events/teams/TeamLeaveWarningDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamLeaveWarningDialog);

void TeamLeaveWarningDialog::Open(const std::string& path, const Callback<>& onAccepted) {
  DialogService::Instance().OpenDialog<TeamLeaveWarningDialog>(path, onAccepted);
}
void TeamLeaveWarningDialog::Initialize(const Callback<>& onAccepted) {
  const Callback<> stay{this, [this] { Close(); }};
  _noButton->AssignAction(stay);
  _quitButton->AssignAction(stay);
  _yesButton->AssignAction({this, [this, onAccepted] {
    onAccepted();
    Close();
  }});
}
}  // namespace game
