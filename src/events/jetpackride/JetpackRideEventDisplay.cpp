/*
 * Keeps the ride's tile in step with JetpackRideEventService: its ring, badge, text and whether it
 * is shown. The result of the last level is taken once, in Initialize, and the ring stays at the
 * progress before it until UpdateView or PlayFailEffect clears it and moves the ring on. Changes
 * that the service announces go through TryLoadEventData, which sets the tile anew.
 */
#include "events/jetpackride/JetpackRideEventDisplay.h"

#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/jetpackride/JetpackRideAnalytics.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(JetpackRideEventDisplay);
using enum JetpackRideEventState;

namespace {
JetpackRideEventService& Ride() {
  return JetpackRideEventService::Instance();
}
// The first tenth of the way fills a quarter of the ring, and the last one a fifth, so that both can be seen.
float FillRatio(int progress) {
  constexpr float each = 1.f / JetpackRideUtils::CheckpointCount;
  const float share = JetpackRideUtils::GetCheckpointCompletionRatio(Ride().CurrentCheckpoints(), progress);
  return MathUtils::GetFillRatio(share, each, each, 0.25f, 0.2f);
}
}  // namespace

void JetpackRideEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  // This must come before TryLoadEventData below, which draws the ring from _unseen. A level that
  // is still open has no result to show.
  if (!Ride().IsLevelOpen()) _unseen = Ride().TakeLastLevel();
  _subscriptions.push_back(Ride().OnCurrentEventChanged.Subscribe({this, [this] { TryLoadEventData(); }}));
  _subscriptions.push_back(Ride().OnInfoDialogOpened.Subscribe({this, [this] { OnInfoDialogOpened(); }}));
  TryLoadEventData();
}
void JetpackRideEventDisplay::Destroyed() {
  EventDisplayBase::Destroyed();
  _fillTween.Kill();
}

void JetpackRideEventDisplay::GetTouchAction(bool) {
  if (Ride().ShouldShowTutorial())
    StepTutorialUtils::ShowEventTutorial(EventType::JetpackRide, {this, [] { Ride().ShowInfoDialog(); }});
  else
    Ride().ShowInfoDialog();
  GameAnalytics::SendJetpackRideIconClickData(GetJetpackRideInfo());
}
void JetpackRideEventDisplay::PlayIdleAnimation() {
  _animator->SetTrigger("IdleJump");
}
bool JetpackRideEventDisplay::IsReadyToClaim() {
  return Ride().GetState() == WaitingForClaim;
}

void JetpackRideEventDisplay::TryLoadEventData() {
  // Relies on the order of the states: Playing and those after it show the tile.
  const bool isShown = Ride().GetState() >= Playing;
  if (isShown) {
    // While the tile still asks, the ring is left as UpdateView filled it. Once no reward waits,
    // it goes back to the progress.
    _asksToOpen = _asksToOpen && Ride().GetRewardCountWaitingForClaim() > 0;
    const bool isLevelUnseen = _unseen.IsWon || _unseen.IsLost;
    if (!_asksToOpen) SetFill(FillRatio(isLevelUnseen ? _unseen.ProgressBefore : Ride().CurrentProgress()));
    UpdateIndicator();
    UpdateRemainingTime();
  }
  Show(isShown);
}
void JetpackRideEventDisplay::UpdateIndicator() {
  const bool isRewardUnseen = _unseen.IsWon && IsOnCheckpoint();
  // The flag counts as 1, so a reward from a win that is yet to be shown is held back: with two
  // waiting, the badge says 1 until UpdateView has run.
  const int rewards = Ride().GetRewardCountWaitingForClaim() - isRewardUnseen;
  const bool isNews = !Ride().DidSeeInfoDialog() || (Ride().GetState() == Finished && !_isEndSeen);
  View().Indicator().SetIndicatorState(rewards > 0 ? IndicatorData::GreenCount(rewards)
                                       : isNews    ? IndicatorData::RedExclamation()
                                                   : IndicatorData::Off());
}
void JetpackRideEventDisplay::UpdateRemainingTime() {
  const JetpackRideEventState state = Ride().GetState();
  const int64_t seconds = Ride().RemainingTime();
  if (state == WaitingForClaim || _asksToOpen)
    View().ShowCall(FastLocalize::Get("claim"));
  else if (state == Finished && seconds > 0)
    View().ShowText(FastLocalize::Get("completed"));
  else
    View().ShowRemainingTime(seconds);
}
void JetpackRideEventDisplay::OnInfoDialogOpened() {
  // Set before the reload, so that the badge no longer shows the end as news.
  _isEndSeen |= Ride().GetState() >= WaitingForClaim;
  _asksToOpen = false;
  TryLoadEventData();
}

void JetpackRideEventDisplay::SetFill(float ratio) {
  _fillTween.Kill();
  ShowFill(ratio);
}
void JetpackRideEventDisplay::ShowFill(float ratio) {
  _fill = ratio;
  MaterialValues fill;
  fill.Set("_RevealValue", ratio);
  _ring->SetOverrides(std::move(fill));
}
void JetpackRideEventDisplay::FillTo(float ratio) {
  _fillTween.Kill();
  // Starts from _fill, which ShowFill keeps up to date, so a fill that cuts in on a running one
  // goes on from there.
  _fillTween = Tween::To(this, [this] { return _fill; }, [this](float now) { ShowFill(now); }, ratio, 0.4f);
}

// Called when the won level has arrived at the tile.
void JetpackRideEventDisplay::UpdateView() {
  // Must be read before _unseen is cleared. The clearing in turn comes before UpdateIndicator,
  // which can then count the new reward. A checkpoint just reached fills the whole ring.
  _asksToOpen = _unseen.IsWon && IsOnCheckpoint();
  _unseen = {};
  FillTo(_asksToOpen ? 1 : FillRatio(Ride().CurrentProgress()));
  UpdateIndicator();
  UpdateRemainingTime();
}
void JetpackRideEventDisplay::PlayHitEffect() {
  EventDisplayBase::PlayHitEffect();
  _animator->SetTrigger("Win");
}
// A player who was on a checkpoint has lost nothing, and sees no fall.
void JetpackRideEventDisplay::PlayFailEffect() {
  if (!_unseen.IsLost) return;  // the player has won a level since
  // The service has already stored the fall. With a checkpoint at 3 levels in all, a loss at 4
  // leaves 3 and plays the animation, while a loss at 3 changes nothing.
  if (_unseen.ProgressBefore != Ride().CurrentProgress()) _animator->SetTrigger("Lose");
  _unseen = {};
  FillTo(FillRatio(Ride().CurrentProgress()));
}
bool JetpackRideEventDisplay::IsOnCheckpoint() {
  return JetpackRideUtils::IsOnCheckpoint(Ride().CurrentCheckpoints(), Ride().CurrentProgress());
}
}  // namespace game
