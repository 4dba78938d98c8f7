#include "events/teambattle/TeamBattleEventDisplay.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "system/DeviceUtils.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(TeamBattleEventDisplay);
using enum TeamBattleState;

static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

void TeamBattleEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  _eventChanged = Battle().OnCurrentEventChanged.Subscribe({this, [this] { OnEventChanged(); }});
  Show(false);
  OnEventChanged();
}
void TeamBattleEventDisplay::PlayIdleAnimation() {
  if (std::exchange(_shinesNext, !_shinesNext)) return _shine->Play();
  constexpr float hop = 0.65f;
  _steam->Stop();
  EventDisplayBase::PlayIdleAnimation();
  Sequence::Create(this).Interval(hop).Call({this, [this] { _steam->Play(); }});
}
void TeamBattleEventDisplay::OnEventChanged() {
  const bool isSeen = Battle().IsSeen();
  if (isSeen != EligibleForActivation()) Show(isSeen);
  if (isSeen) UpdateView();
}
void TeamBattleEventDisplay::GetTouchAction(bool) {
  _isOpen = false;
  Battle().SetTutorialAsShown();
  TeamBattleFlow::Instance().OpenFromTile();
}
void TeamBattleEventDisplay::UpdateRemainingTime() {
  if (Battle().IsStateOld()) return Battle().Refresh();
  UpdateView();
}

void TeamBattleEventDisplay::UpdateView() {
  if (TeamBattleFlow::IsProgressWaiting())
    return ShowNumbers(Battle().LastSeenTeamRank(), Battle().LastSeenClaimableCount());
  const int claimable =
      NetworkUtils::IsThereConnection() ? Battle().ClaimableStepCount() : Battle().LastSeenClaimableCount();
  _isOpen = claimable > 0 && (_isOpen || claimable > Battle().LastSeenClaimableCount());
  Battle().OnTileSeen();
  ShowNumbers(Battle().LastSeenTeamRank(), claimable);
}
void TeamBattleEventDisplay::ShowNumbers(int rank, int claimable) {
  _rankText->SetText(rank > 0 ? std::to_string(rank) : "");
  _shield->SetActive(rank == 0);
  View().Indicator().SetIndicatorState(Indicator(claimable));
  const bool isOnline = NetworkUtils::IsThereConnection();
  const auto due = Battle().HasRightToRankRewards() ? Battle().DuePrizes() : TeamBattleEventService::RankPrizes();
  if (!due.ForTeam.empty() && isOnline)
    View().ShowCall(FastLocalize::Get("claim"));
  else if (_isOpen || (Battle().IsResultDue() && (claimable > 0 || !due.ForPlayer.empty() || !isOnline)))
    View().ShowCall(FastLocalize::Get("open"));
  else
    View().ShowRemainingTime(Battle().RemainingTime());
}
IndicatorData TeamBattleEventDisplay::Indicator(int claimable) const {
  const TeamBattleState state = Battle().State();
  if (Battle().CurrentEvent()->SeenState != IndicatorState::Seen) return IndicatorData::RedExclamation();
  if (claimable > 0 && state == Playing) return IndicatorData::GreenCount(claimable);
  if (state != ShowResult) return IndicatorData::Off();
  if (Battle().HasRightToRankRewards() && !Battle().DuePrizes().ForTeam.empty())
    return IndicatorData::GreenExclamation();
  return claimable > 0 ? IndicatorData::GreenCount(claimable) : IndicatorData::RedExclamation();
}
}  // namespace game
