/*
 * Shows the season pass as a tile with a ring for the stars, an indicator for rewards and a line
 * for the time left. The tile keeps its own star count, which may lag behind the service until
 * UpdateView animates the difference or the info dialog is shown. Once new rewards are reached,
 * the ring stays full and the tile asks to be opened, until that dialog appears. Changes of the
 * event go through TryLoadEventData, which also decides whether the tile is visible.
 */
#include "shop/pass/RivetPassEventDisplay.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/MathUtils.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/TileView.h"
#include "shop/pass/RivetPassEventService.h"
#include "system/HapticFeedbackService.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(RivetPassEventDisplay);
using enum RivetPassEventState;

namespace {
RivetPassEventService& Pass() {
  return RivetPassEventService::Instance();
}
// The first and the last star of a step always fill a visible part of the ring.
float FillRatio(int progress) {
  const auto place = Pass().Data().PlaceOf(progress);
  const int target = Pass().Data().Target(place.Step);
  // Behind the last step the target is 0. The ring is full then, and the division below is
  // avoided.
  if (target < 1) return 1;
  const float each = 1 / float(target);
  return MathUtils::GetFillRatio(float(place.Stars) * each, each, each, 0.25f, 0.2f);
}
}  // namespace

void RivetPassEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  // Taken before the first drawing, so that the ring starts at the old stars and UpdateView can
  // move it to the new ones.
  _shownProgress = Pass().TakeProgressBeforeLevel();
  _subscriptions.push_back(Pass().OnCurrentEventChanged.Subscribe({this, [this] { TryLoadEventData(); }}));
  // The dialog has shown the player the current state, so the tile takes over all stars at once
  // and stops asking.
  _subscriptions.push_back(Pass().OnInfoDialogShown.Subscribe({this, [this] {
    _asksToOpen = false;
    _shownProgress = Pass().TotalProgress();
    TryLoadEventData();
  }}));
  TryLoadEventData();
}
void RivetPassEventDisplay::Destroyed() {
  EventDisplayBase::Destroyed();
  // The tween calls back into this object and must not run on after it.
  _fillTween.Kill();
}

void RivetPassEventDisplay::GetTouchAction(bool) {
  // The finished dialog comes first, whether or not the pass is known. A pass that is not yet
  // known leads to the join dialog.
  if (Pass().GetState() == WaitingForFinishedDialog)
    Pass().ShowFinishedDialog();
  else if (Pass().IsKnown())
    Pass().ShowInfoDialog(RivetPassInfoDialogOpenReason::Normal);
  else
    Pass().ShowJoinDialog();
}
bool RivetPassEventDisplay::IsReadyToClaim() {
  return Pass().GetState() == WaitingForFinishedDialog;
}

void RivetPassEventDisplay::TryLoadEventData() {
  const RivetPassEventState state = Pass().GetState();
  // Relies on the order of the enum: all states before WaitingForJoin hide the tile, and so do the
  // two named here.
  const bool isShown = state >= WaitingForJoin && state != Completed && state != Finished;
  if (isShown) {
    // A running tween sets the ring itself; setting it here as well would make it jump.
    if (!_fillTween.IsActive()) ShowFill(_asksToOpen ? 1 : FillRatio(_shownProgress));
    UpdateIndicator();
    UpdateRemainingTime();
  }
  Show(isShown);
}
void RivetPassEventDisplay::UpdateIndicator() {
  // Counts by the stars on the tile and not by the service's total, so the number matches the
  // ring. A pass that is not yet known gets the exclamation mark, whatever the count.
  const int rewards = Pass().GetUnclaimedRewardCount(_shownProgress);
  View().Indicator().SetIndicatorState(!Pass().IsKnown() ? IndicatorData::RedExclamation()
                                       : rewards > 0     ? IndicatorData::GreenCount(rewards)
                                                         : IndicatorData::Off());
}
void RivetPassEventDisplay::UpdateRemainingTime() {
  const int64_t seconds = Pass().RemainingTime();
  // The call to claim goes before everything else. Only a premium player with time left sees the
  // road as completed; without premium the time goes on being shown.
  if (_asksToOpen || Pass().GetState() == WaitingForFinishedDialog)
    View().ShowCall(FastLocalize::Get("claim"));
  else if (seconds > 0 && Pass().IsPremium() && Pass().Data().IsComplete(_shownProgress))
    View().ShowText(FastLocalize::Get("completed"));
  else
    View().ShowRemainingTime(seconds);
}
void RivetPassEventDisplay::ShowFill(float ratio) {
  // Kept because the next tween starts from this value.
  _fill = ratio;
  MaterialValues fill;
  fill.Set("_RevealValue", ratio);
  _ring->SetOverrides(std::move(fill));
}

// Called when the stars of the last level have arrived.
void RivetPassEventDisplay::UpdateView() {
  if (!Pass().CurrentPass()) return;
  const int before = std::exchange(_shownProgress, Pass().TotalProgress());
  // Compares the rewards for the old and the new stars: from 1 to 2 sets the flag, while an equal
  // count leaves it as it was. It is never cleared here.
  _asksToOpen |= Pass().GetUnclaimedRewardCount(_shownProgress) > Pass().GetUnclaimedRewardCount(before);
  constexpr float seconds = 0.4f;
  _fillTween.Kill();
  // Goes on from where a stopped tween left the ring. If rewards wait, it fills up completely
  // instead of falling back to the few stars of the next step.
  _fillTween = Tween::To(this, [this] { return _fill; }, [this](float now) { ShowFill(now); },
                         _asksToOpen ? 1 : FillRatio(_shownProgress), seconds);
  // The haptic feedback waits for the ring to be full, and is left out if the tile does not ask to
  // be opened.
  if (_asksToOpen)
    _fillTween.OnComplete([] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection); });
  UpdateIndicator();
  UpdateRemainingTime();
}
}  // namespace game
