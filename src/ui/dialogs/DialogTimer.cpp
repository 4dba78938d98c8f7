/*
 * Shows a countdown that is refreshed by the one-second tick of TimeService. Each refresh asks the
 * getter again instead of counting down itself, so a late tick cannot make the text drift. The
 * result goes to SecondPassed, where the derived timers run their callbacks.
 */
#include "ui/dialogs/DialogTimer.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "player/TimeService.h"
#include "ui/HourGlassAnimation.h"

namespace game {
COMPONENT(DialogTimer);
COMPONENT(DLCDialogTimer);
COMPONENT(FlashOfferTimer);

void DialogCountdown::Begin(RemainingTimeGetter remainingTimeGetter) {
  _remainingTimeGetter = std::move(remainingTimeGetter);
  // Subscribes before the first refresh, so that a refresh which finds the time already over can
  // end the subscription.
  _ticking = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { Refresh(); }});
  Refresh();
}
void DialogCountdown::Refresh() {
  const int64_t rest = _remainingTimeGetter();
  const bool isOver = rest <= 0;
  _timerText->SetText(isOver ? FastLocalize::Get("finished") : TextFor(rest));
  // Ends before SecondPassed runs: a callback that begins a new countdown there keeps its new
  // subscription.
  if (isOver) _ticking.End();
  SecondPassed(isOver);
}
std::string DialogCountdown::TextFor(int64_t seconds) const {
  return TimeUtils::ToShortTimeFormat(seconds);
}
void DialogCountdown::Dispose() {
  _ticking.End();
}

void DialogTimer::Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> onFinished) {
  // Begin refreshes at once. With 0 seconds left, the text says it is finished and the ticking
  // ends, but the callback is still empty, as is one left from an earlier Initialize.
  _onFinished = {};
  Begin(std::move(remainingTimeGetter));
  _onFinished = std::move(onFinished);
}
void DialogTimer::SecondPassed(bool isOver) {
  if (isOver) _onFinished();
}

void DLCDialogTimer::Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> eventFinishedCallback,
                                Callback<> onSecondPass, std::function<std::string(int64_t)> timeFormat) {
  _eventFinishedCallback = std::move(eventFinishedCallback);
  _onSecondPass = std::move(onSecondPass);
  _timeFormat = std::move(timeFormat);
  // Comes last, because the first refresh already uses the format and both callbacks.
  Begin(std::move(remainingTimeGetter));
}
std::string DLCDialogTimer::TextFor(int64_t seconds) const {
  return _timeFormat ? _timeFormat(seconds) : DialogCountdown::TextFor(seconds);
}
void DLCDialogTimer::SecondPassed(bool isOver) {
  if (isOver) _eventFinishedCallback();
  _onSecondPass();
}
void DLCDialogTimer::Dispose() {
  DialogCountdown::Dispose();
  _timerText->SetText("");
}

void FlashOfferTimer::Initialize(RemainingTimeGetter remainingTimeGetter, Callback<> onFinished) {
  // Must come before the base call, which may reach Finish at once when no time is left.
  _timerAnimation->Initialize();
  DialogTimer::Initialize(std::move(remainingTimeGetter), std::move(onFinished));
}
std::string FlashOfferTimer::TextFor(int64_t seconds) const {
  return TimeUtils::ToShortTimeFormatSeconds(seconds);
}
void FlashOfferTimer::SecondPassed(bool isOver) {
  if (isOver) _timerAnimation->Finish();
  DialogTimer::SecondPassed(isOver);
}
}  // namespace game
