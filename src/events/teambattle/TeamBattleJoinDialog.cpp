#include "events/teambattle/TeamBattleJoinDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teambattle/TeamBattleAnalytics.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(TeamBattleJoinDialog);
using enum TeamBattleState;

static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}
static bool IsTakingPart() {
  const TeamBattleState state = Battle().State();
  return state >= WaitingForTutorial && state <= Restrained;
}

void TeamBattleJoinDialog::Initialize() {
  const TeamBattleState state = Battle().State();
  _isFirstJoin = state == WaitingForTeamEventJoin;
  const bool hasTeam = state != WaitingForTeamJoin;
  _infoText->SetText(
      FastLocalize::Get(hasTeam ? "team_battle_join_pop_up_info" : "team_battle_join_pop_up_info_no_team"));
  _joinButton->SetText(FastLocalize::Get("team_goal_join"));
  _joinButton->AssignAction({this, [this, hasTeam] {
    if (hasTeam) return Join(true);
    Close();
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true, PageTriggerSourceType::TeamBattle);
  }});
  // As long as the lesson is due, closing the dialog joins as well: the team takes part, and the lesson comes.
  _closeButton->AssignAction({this, [this, hasTeam] {
    const bool joins = hasTeam && Battle().IsLessonDue();
    joins ? Join(false) : Close();
  }});
  _timer->Initialize([] { return Battle().RemainingTime(); }, {});
  Battle().OnJoinDialogShown();
  AudioService::Instance().Play(AudioTag::Badge_Appear);
}
void TeamBattleJoinDialog::Destroyed() {
  DialogBase::Destroyed();
  _waiting.Kill();
}

bool TeamBattleJoinDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}
void TeamBattleJoinDialog::Join(bool isWanted) {
  const Callback<> open{this, [this, isWanted] {
    const bool isLessonDue = Battle().IsLessonDue();
    Close();
    if (!isWanted && !isLessonDue) return;
    if (IsTakingPart())
      TeamBattleFlow::Instance().OpenInfo();
    else
      TeamBattleFlow::Instance().OpenFromTile();  // tells the player why he cannot join any more
  }};
  if (Battle().State() != WaitingForTeamEventJoin) return open();
  constexpr float patience = 12;
  SetInteractionsActive(false);
  _joinButton->ShowLoading(true);
  _waiting = Sequence::Create(this).Interval(patience).Call({this, [this] { Fail(); }});
  Battle().JoinTeam(open, {this, [this] { Fail(); }});
}
void TeamBattleJoinDialog::Fail() {
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("no_connection_alert"));
}
void TeamBattleJoinDialog::Close(bool animate) {
  _waiting.Kill();
  DialogBase::Close(animate);
  if (IsTakingPart()) GameAnalytics::SendTeamBattleEnterData(_isFirstJoin);
}
}  // namespace game
