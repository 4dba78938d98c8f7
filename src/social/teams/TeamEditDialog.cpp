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
  _saveButton->AssignAction({this, [this, name = team.name()] { TrySaveTeamChanges(name); }});
  _teamMetaDataContainer->Initialize();
  _teamMetaDataContainer->SetTeamMetaData(team);
}
void TeamEditDialog::TrySaveTeamChanges(const std::string& name) {
  auto team = _teamMetaDataContainer->GetTeamMetaData();
  if (!team) return;
  team->set_name(name);
  Close();
  SocialPage& page = *SocialPage::Find();
  page.TryCloseTeam();
  SocialService::Instance().UpdateTeam(*team, page.WaitForOutcome());
}
}  // namespace game
