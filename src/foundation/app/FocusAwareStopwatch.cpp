/*
 * Subtracts from the real time since construction all pauses that the engine's event has reported
 * to OnPaused.
 */
#include "foundation/app/FocusAwareStopwatch.h"

#include <algorithm>

#include "engine/Engine.h"

namespace game {
FocusAwareStopwatch::FocusAwareStopwatch()
    : _startTime(Clock::Instance().RealTime()),
      _paused(Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) { OnPaused(sleeps); }})) {}

void FocusAwareStopwatch::OnPaused(bool sleeps) {
  // A repeated notice would move the start of the pause or add it twice.
  if (sleeps == _isPaused) return;
  const double now = Clock::Instance().RealTime();
  if (sleeps)
    _pauseStartTime = now;
  else
    _totalPausedSeconds += now - _pauseStartTime;
  _isPaused = sleeps;
}

float FocusAwareStopwatch::ElapsedSeconds() const {
  // Stands still during a pause: started at 10 and paused at 15, it still gives 5 at 30.
  const double until = _isPaused ? _pauseStartTime : Clock::Instance().RealTime();
  return float(std::max(until - _startTime - _totalPausedSeconds, 0.0));
}

double RoundToMilliseconds(double seconds) {
  return RoundHalfEven(seconds * 1000) / 1000;
}
}  // namespace game
