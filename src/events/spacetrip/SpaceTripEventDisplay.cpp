/*
 * Drives the home screen tile of the space trip from what SpaceTripEventService knows; the tile
 * keeps no progress of its own. Initialize ties one callback to four service events, and that
 * callback works out visibility and badge afresh. A touch opens the join dialog or the board,
 * depending on the same state. When balls hit the tile, PlayHitEffect compares the streak before
 * the level with the one after it and animates the multiplier.
 */
#include "events/spacetrip/SpaceTripEventDisplay.h"

#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripFlow.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/spacetrip/SpaceTripJoinDialog.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/displays/TileView.h"
#include "player/InventoryService.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(SpaceTripEventDisplay);
using enum SpaceTripEventState;

static SpaceTripEventService& Trip() {
  return SpaceTripEventService::Instance();
}

void SpaceTripEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  // Both updates call GetState, which may raise OnEventStateChanged and so re-enter this callback.
  // The service stores its new state before it raises the event, so the nested call starts from
  // that state.
  const Callback<> changed{this, [this] {
    UpdateViewByEventState();
    UpdateView();
  }};
  for (auto* news :
       {&Trip().OnEventStateChanged, &Trip().OnCurrentEventChanged, &Trip().OnBallCountSet, &Trip().OnEventDialogShown})
    _subscriptions.push_back(news->Subscribe(changed));
  changed();
}
void SpaceTripEventDisplay::Destroyed() {
  EventDisplayBase::Destroyed();
  _multiplierAnimation.Kill();
}
void SpaceTripEventDisplay::GetTouchAction(bool) {
  const auto state = Trip().GetState();
  // A player who was offline when he wanted to join has seen the join dialog, and still needs it.
  if (state == WaitingForJoin || (state == Playing && !Trip().IsJoinDialogShown()))
    SpaceTripJoinDialog::Open();
  else
    SpaceTripGameDialog::Open();
}

void SpaceTripEventDisplay::UpdateViewByEventState() {
  const auto state = Trip().GetState();
  // Relies on the order of the enum: the tile is visible from WaitingForJoin through Playing and
  // FinishedWithExtraBall to ShowingFinished, and hidden again once the trip is Completed.
  Show(state >= WaitingForJoin && state <= ShowingFinished);
}
void SpaceTripEventDisplay::UpdateRemainingTime() {
  const auto state = Trip().GetState();
  const int64_t seconds = Trip().RemainingTime();
  const bool isDone = state == FinishedWithExtraBall || state == ShowingFinished;
  // A trip can be over before its time is, once all steps are claimed. With an hour left the tile
  // then says completed; at 0 seconds it shows the time again.
  if (isDone && seconds >= 1)
    View().ShowText(FastLocalize::Get("completed"));
  else
    View().ShowRemainingTime(seconds);
}
// A red badge asks for a look at the board.
void SpaceTripEventDisplay::UpdateView() {
  constexpr int longAbsence = 5;  // levels
  const auto state = Trip().GetState();
  const bool isEnding = state == FinishedWithExtraBall || state == ShowingFinished;
  if (isEnding && SpaceTripFlow::IsProgressWaiting()) return;
  // If the board was last seen at level 40, the third reason holds from level 45 on.
  const bool isDue =
      !Trip().IsJoinDialogShown() || (isEnding && !Trip().DidSawDialogAfterEventEnd) ||
      (state == Playing && InventoryService::Instance().CurrentLevel() >= Trip().LastDialogSeenLevel() + longAbsence);
  View().Indicator().SetIndicatorState(isDue ? IndicatorData::RedExclamation() : IndicatorData::Off());
}

void SpaceTripEventDisplay::PlayHitEffect() {
  EventDisplayBase::PlayHitEffect();
  // The multiplier animation runs once in the life of a tile, however many hits follow.
  if (std::exchange(_isHitEffectPlayed, true)) return;
  // A cached streak of 1 that has become 2 turns the badge from 2 into 4. From a cached streak of
  // 4 on, both numbers are 10.
  const int before = SpaceTripEventService::GetProgressMultiplier(Trip().CachedWinStreak()),
            now = SpaceTripEventService::GetProgressMultiplier(Trip().CurrentWinStreak());
  if (now > 1)
    PlayMultiplierAnimation(LocalizationUtils::GetLocalizedAmountText(before),
                            LocalizationUtils::GetLocalizedAmountText(now));
}
// Shows what the next win will bring, which has grown, or is as high as it gets.
void SpaceTripEventDisplay::PlayMultiplierAnimation(const std::string& from, const std::string& to) {
  _multiplierBadge->SetActive(true);
  _multiplierBadge->SetLocalScale(0);
  _multiplierText->SetText(from);
  const auto scale = [this](float size, float seconds) { return Tween::ScaleTo(*_multiplierBadge, size, seconds); };
  _multiplierAnimation.Kill();
  // The text changes after 0.65 seconds, while the badge is shrunk to 0.8, so that the new number
  // arrives with the bounce. The whole run takes 2.77 seconds.
  _multiplierAnimation = Sequence::Create(this)
                             .Append(scale(1, 0.3f).SetEase(Ease::OutBack))
                             .Interval(0.25f)
                             .Append(scale(0.8f, 0.1f))
                             .Call({this, [this, to] { _multiplierText->SetText(to); }})
                             .Append(scale(1.25f, 0.12f))
                             .Append(scale(1, 0.15f))
                             .Interval(1.6f)
                             .Append(scale(0, 0.25f).SetEase(Ease::InBack))
                             .OnComplete({this, [this] { _multiplierBadge->SetActive(false); }});
}
}  // namespace game
