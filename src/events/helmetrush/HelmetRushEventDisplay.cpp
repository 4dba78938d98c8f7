/*
 * Draws the helmet rush tile from what HelmetRushEventService says, and keeps little of its own: a
 * call to claim that stays on, the animation speed and two running sequences. News from the
 * service enters through TryLoadEventData, which shows or hides the tile, and the clock through
 * UpdateRemainingTime; both can lead to UpdateVisuals. PlayHitEffect animates arriving helmets,
 * while UpdateView marks the progress as seen and then redraws.
 */
#include "events/helmetrush/HelmetRushEventDisplay.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "system/DeviceUtils.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(HelmetRushEventDisplay);

void HelmetRushEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  _multiplier->SetActive(false);
  // The service fires this at the end of each Refresh, even if event and state are the same, so
  // TryLoadEventData must bear being repeated.
  _eventChanged =
      HelmetRushEventService::Instance().OnCurrentEventChanged.Subscribe({this, [this] { TryLoadEventData(); }});
  Show(false);
  TryLoadEventData();
}
void HelmetRushEventDisplay::Destroyed() {
  EventDisplayBase::Destroyed();
  _swinging.Kill();
  _changing.Kill();
}
bool HelmetRushEventDisplay::IsReadyToClaim() {
  return HelmetRushEventService::Instance().State() == HelmetRushEventState::WaitingForClaim;
}

void HelmetRushEventDisplay::TryLoadEventData() {
  const HelmetRushEventState state = HelmetRushEventService::Instance().State();
  const bool isSeen = state == HelmetRushEventState::WaitingForChallengeJoin ||
                      state == HelmetRushEventState::Playing || state == HelmetRushEventState::WaitingForClaim;
  // Show is called only on a change, but the visuals are redrawn each time, since rank and rewards
  // can change within one state.
  if (isSeen != EligibleForActivation()) Show(isSeen);
  if (isSeen) UpdateVisuals();
}
void HelmetRushEventDisplay::UpdateVisuals() {
  const auto& event = HelmetRushEventService::Instance();
  View().Indicator().SetIndicatorState(event.GetIndicatorData());
  // Dropped before the test below, so that the remaining time comes back in the same pass in which
  // the last step reward has gone.
  _asksToClaim = _asksToClaim && !event.StepRewards().empty();
  if (_asksToClaim || event.ShouldShowCallToClaim())
    View().ShowCall(FastLocalize::Get("claim"));
  else
    View().ShowRemainingTime(event.RemainingTime());
  UpdateRankView();
}
void HelmetRushEventDisplay::UpdateRankView() {
  const int rank = HelmetRushEventService::Instance().LastSeenRank();
  _rankText->SetText(rank > 0 ? std::to_string(rank) : "");
  _flagIcon->SetActive(rank == 0);
}
void HelmetRushEventDisplay::UpdateRemainingTime() {
  auto& event = HelmetRushEventService::Instance();
  // Refresh comes back to TryLoadEventData through the subscription, so nothing is left to draw
  // here. Without IsStateOld each tick after the end would refresh again.
  if (event.RemainingTime() <= 0 && event.IsStateOld()) return event.Refresh();
  UpdateVisuals();
}
void HelmetRushEventDisplay::GetTouchAction(bool) {
  // After the lesson the touch starts again from the top, so the connection is checked then and
  // not before.
  if (HelmetRushEventService::Instance().ShouldShowTutorial())
    return StepTutorialUtils::ShowEventTutorial(EventType::HelmetRush, {this, [this] { GetTouchAction(true); }});
  if (!NetworkUtils::IsThereConnection())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  HelmetRushFlow::OpenDialog();
}

void HelmetRushEventDisplay::UpdateView() {
  auto& event = HelmetRushEventService::Instance();
  _asksToClaim = _asksToClaim || event.ShouldShowCallToClaim();  // before the new rewards count as seen
  event.OnProgressSeen();
  UpdateVisuals();
}
void HelmetRushEventDisplay::SetSpeedMultiplier(float speedMultiplier) {
  EventDisplayBase::SetSpeedMultiplier(speedMultiplier);
  // Kept for sequences that later hits start; the loop below reaches only the present ones.
  _speedMultiplier = speedMultiplier;
  for (const Sequence& sequence : {_swinging, _changing}) sequence.SetTimeScale(speedMultiplier);
}
void HelmetRushEventDisplay::PlayHitEffect() {
  EventDisplayBase::PlayHitEffect();
  _swinging.Kill();
  _swinging = SwingFlag().SetTimeScale(_speedMultiplier);
  const auto& event = HelmetRushEventService::Instance();
  // A level started with a streak of 2 and won goes from 4 to 6. A streak of 0 gives 1, which is
  // not worth showing. Further hits swing the flag again but let a running change finish.
  const int from = HelmetRushEventService::GetProgressMultiplier(event.WinStreakAtLevelStart());
  const int to = HelmetRushEventService::GetProgressMultiplier(event.CurrentWinStreak());
  if (to == 1 || _changing.IsActive()) return;
  _changing = ChangeMultiplier(from, to).SetTimeScale(_speedMultiplier);
}
Sequence HelmetRushEventDisplay::SwingFlag() {
  const auto turn = [this](float degrees, float seconds, Ease ease) {
    return Tween::TurnLocalTo(*_flag, FromEuler({0, 0, degrees}), seconds).SetEase(ease);
  };
  // A hit may cut off the last swing halfway, so the flag is set upright first. The angles are
  // absolute and shrink to 0, where it comes to rest.
  _flag->SetLocalRotation(FromEuler(Vec3(0)));
  return Sequence::Create(this)
      .Append(turn(6.185f, 0.082f, Ease::OutSine))
      .Append(turn(-3.25f, 0.078f, Ease::InOutSine))
      .Append(turn(2.15f, 0.072f, Ease::InOutSine))
      .Append(turn(0, 0.065f, Ease::InSine));
}
Sequence HelmetRushEventDisplay::ChangeMultiplier(int from, int to) {
  const auto show = [this](int multiplier) {
    _multiplierText->SetText(LocalizationUtils::GetLocalizedAmountText(multiplier));
  };
  // The old number is set while the scale is still 0, and the new one replaces it 0.4 seconds
  // later at normal speed, just before the pulse.
  show(from);
  _multiplier->SetActive(true);
  _multiplier->SetLocalScale(0);
  return Sequence::Create(this)
      .Append(Tween::ScaleTo(*_multiplier, 1, 0.2f).SetEase(Ease::OutBack))
      .Interval(0.2f)
      .Call({this, [show, to] { show(to); }})
      .Append(Tween::ScaleTo(*_multiplier, 1.35f, 0.12f).SetLoops(2, Loop::ThereAndBack))
      .Interval(1)
      .Append(Tween::ScaleTo(*_multiplier, 0, 0.2f).SetEase(Ease::InBack))
      .Call({this, [this] { _multiplier->SetActive(false); }});
}
}  // namespace game
