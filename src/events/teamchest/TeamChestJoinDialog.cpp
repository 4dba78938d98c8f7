#include "events/teamchest/TeamChestJoinDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "social/teams/SocialService.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamChestJoinDialog);

void TeamChestJoinDialog::Initialize(bool isFromChat) {
  const bool hasTeam = SocialService::Instance().HasTeam();
  _infoText->SetText(FastLocalize::Get(hasTeam ? "collect_balls_team_rewards" : "collect_balls_team_rewards_no_team"));
  _joinButton->AssignAction({this, [this, hasTeam] {
    Close();
    if (hasTeam) return TeamChestFlow::Instance().OpenFromTile(false);
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true, PageTriggerSourceType::TeamGoal);
  }});
  _closeButton->AssignAction({this, [this, isFromChat] {
    Close();
    if (isFromChat) MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
  }});
  _timer->Initialize([] { return TeamChestEventService::Instance().RemainingTime(); }, {});
  TeamChestEventService::Instance().OnJoinDialogShown();
  AudioService::Instance().Play(AudioTag::Badge_Appear);
}
bool TeamChestJoinDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}
}  // namespace game
