#include "levels/dialogs/FreeLivesDialog.h"

#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(FreeLivesDialog);

void FreeLivesDialog::Open(bool hasTeam) {
  const char* const name = hasTeam ? "FreeLivesAskLivesDialog" : "FreeLivesJoinTeamDialog";
  DialogService::Instance().OpenDialog<FreeLivesDialog>(fmt::format("UI/MainScene/Page/SocialPage/{}", name));
}

void FreeLivesDialog::Initialize() {
  _actionButton->AssignAction([] { MoveToSocialPage(); });
  _closeButton->AssignAction({this, [this] { Close(); }});
}
void FreeLivesDialog::MoveToSocialPage() {
  DialogService::Instance().CloseAllDialogsSilent();
  // PENDING(mainscene): change the page of the main scene to 1, where the teams are
}
}  // namespace game
