#include "levels/dialogs/FreeLivesDialog.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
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
  MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
}
}  // namespace game
