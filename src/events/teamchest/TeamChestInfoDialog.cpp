#include "events/teamchest/TeamChestInfoDialog.h"

#include <AudioTags.h>
#include <teamData.pb.h>

#include "engine/audio/AudioSource.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teamchest/TeamChestAnalytics.h"
#include "events/teamchest/TeamChestBallPit.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "events/teamchest/TeamChestProgressView.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "protocol/Messages.h"
#include "social/reports/ReportableText.h"
#include "social/teams/SocialService.h"
#include "social/teams/TeamBadgeView.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(TeamChestInfoDialog);

static TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}

void TeamChestInfoDialog::Initialize() {
  _isFirstTime = !Chest().HasSeenInfoDialog();
  const bool isOver = Chest().RemainingTime() < 1;
  Bottom().SetActive(isOver);
  _closeButton->Object().SetActive(!isOver);
  _closeButton->AssignAction({this, [this] { Leave(); }});
  _claimButton->ShowLoading(true);
  _infoButton->AssignAction({this, [] { StepTutorialUtils::ShowEventTutorial(EventType::TeamChest); }});
  _timer->Initialize([] { return Chest().RemainingTime(); }, {});
  ShowStandings();
  ShowTeam(false);
  Chest().OnInfoDialogShown();
  _rolling = &Object().Add<AudioSource>();
  Enabled();
}
// Also called when the dialog comes back from below another one.
void TeamChestInfoDialog::Enabled() {
  if (_rolling) AudioService::Instance().PlayExternal(*_rolling, AudioTag::Team_Goal_Dialog_Idle, true);
}

void TeamChestInfoDialog::ShowTeam(bool isLoaded) {
  _isLoaded = isLoaded;
  _teamProgress->SetText(LocalizationUtils::ToGroupedString(Chest().TeamProgress()));
  _progress->Initialize({this, [this](int chest) { Claim(chest); }});  // the loaded chests may be others
  _progress->Refresh(isLoaded);
  if (const auto* segment = Chest().Segment()) {
    const int balls = TeamChestBallPit::BallsFor(Chest().TeamProgress(), segment->Goal());
    Chest().State() == TeamChestState::WaitingForClaim ? _pit->Fill(balls) : _pit->Drop(balls);
  }
  const pb::TeamData* team = SocialService::Instance().Team();
  if (!team) return;
  _badge->SetBadge(team->teammetadata().badgeid());
  _teamName->SetText(team->teammetadata().name());
  ReportableText::Make(*_teamName, {.ReportType = UserGeneratedContentReportType::TeamName, .GetIdentifier = [] {
    return ReportableContentIdentifier::OfTeam(SocialService::Instance().TeamId());
  }});
}
void TeamChestInfoDialog::AskForPlayers() {
  const auto show = [this](const TeamMembers& members) {
    const auto* segment = Chest().Segment();
    if (!segment) return CloseWithReason(OfflineTerm());
    ShowMembers(members.List([segment](int rank) { return segment->RankRewards(rank); }));
  };
  Chest().GetMembers({this, show}, CloseOffline());
}
void TeamChestInfoDialog::ShowMembers(const EventStandings::Players& players) {
  if (players.empty()) return CloseWithReason(OfflineTerm());
  Receive(players);
  ShowTeam(true);
  const auto own = EventStandings::FindPlayer(players);
  GameAnalytics::SendTeamChestDialogOpenData(own ? own->Rank : 0);
  const bool isPaid = !Chest().RankRewards().empty() || Chest().ClaimableChestCount() > 0;
  _claimButton->SetText(FastLocalize::Get(isPaid ? "claim" : "continue"));
  _claimButton->ShowLoading(false);
  _claimButton->AssignAction({this, [this] { Leave(); }});
  Chest().OnInfoDialogShown();
  if (_isFirstTime) _progress->ExplainLastChest();
}

void TeamChestInfoDialog::Claim(int chest) {
  SetInteractionsActive(false);
  _progress->Refresh(false);
  const Callback<> show{this, [this] {
    SetInteractionsActive(true);
    _progress->Refresh(true);
  }};
  const Callback<> close{this, [this, chest] {
    LogManager::LogWarning(LogTag::TeamChest, "Reward claim operation failed reward index: {0}.", chest);
    CloseWithReason(OfflineTerm());
  }};
  Chest().Claim(chest, false, show, close);
}

bool TeamChestInfoDialog::CloseByBackButton() {
  if (_isLoaded || !Bottom().IsActive()) Leave();
  return true;
}
void TeamChestInfoDialog::Leave() {
  if (std::exchange(_isLeaving, true)) return;
  const int64_t seconds = Chest().RemainingTime();
  // Until the list has come, nobody knows what his rank pays. Then the event ends when he closes this the next time.
  const bool isEnd = _isLoaded && (seconds <= 0 || Chest().AreAllChestsClaimed());
  if (isEnd && (seconds > 0 || Chest().PlayerProgress() != 0)) return ClaimAll();
  Close();
  isEnd ? Chest().Finish() : TeamChestFlow::Instance().ShowPaid();
}
void TeamChestInfoDialog::ClaimAll() {
  SetInteractionsActive(false);
  _claimButton->ShowLoading(true);
  const Callback<> fail{this, [this] { CloseWithReason(OfflineTerm()); }};
  TeamChestFlow::Instance().ClaimAll({this, [this] { Close(); }}, fail);
}
}  // namespace game
