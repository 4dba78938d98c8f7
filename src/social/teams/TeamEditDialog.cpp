/*
 * Lets a team's data be edited in a form and sends the result to the server. The team passed to
 * Open fills the form and is kept by the save button, so that values that must not change can be
 * restored from it.
 */
#include "social/teams/TeamEditDialog.h"

#include <teamMetaData.pb.h>

#include "engine/scene/ComponentClass.h"
#include "social/teams/SocialPage.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamMetaDataContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamEditDialog);

void TeamEditDialog::Open(const pb::TeamMetaData& team) {
  DialogService::Instance().OpenDialog<TeamEditDialog>("UI/MainScene/Page/SocialPage/TeamEditDialog", team);
}
void TeamEditDialog::Initialize(const pb::TeamMetaData& team) {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _saveButton->AssignAction({this, [this, team] { TrySaveTeamChanges(team); }});
  _teamMetaDataContainer->Initialize();
  _teamMetaDataContainer->SetTeamMetaData(team);
}
void TeamEditDialog::TrySaveTeamChanges(const pb::TeamMetaData& before) {
  auto team = _teamMetaDataContainer->GetTeamMetaData();
  // Without usable data from the form the dialog stays open and nothing is sent.
  if (!team) return;
  // The form has no field for whether the team is closed.
  team->set_name(before.name());
  team->set_closed(before.closed());
  Close();
  // The team screen behind the dialog is closed too, before the request goes out with the page's
  // callback for its outcome.
  SocialPage& page = *SocialPage::Find();
  page.TryCloseTeam();
  SocialService::Instance().UpdateTeam(*team, page.WaitForOutcome());
}
}  // namespace game
