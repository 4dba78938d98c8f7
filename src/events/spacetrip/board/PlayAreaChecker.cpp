/*
 * Follows a ball through the enter and leave events of a collider, while a routine adds up frame
 * times and compares them with three limits. StartCheck begins a run and StopCheck ends it; a
 * limit that is reached logs an error and calls the callback.
 */
#include "events/spacetrip/board/PlayAreaChecker.h"

#include "engine/core/Clock.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(PlayAreaChecker);

void PlayAreaChecker::Created() {
  auto& area = *Object().Get<Collider2D>();
  _entered = area.Entered.Subscribe({this, [this](Collider2D&) { _ballState = BallState::Inside; }});
  _left = area.Left.Subscribe({this, [this](Collider2D&) { _ballState = BallState::Outside; }});
}
void PlayAreaChecker::StartCheck() {
  // Ends an earlier routine, so that two never count at once, and sets the ball back to Unknown.
  StopCheck();
  _isChecking = true;
  _check = Start(Check());
}
void PlayAreaChecker::Enabled() {
  // The times are locals of Check, so they begin again at 0 here, while the ball's state is kept.
  if (_isChecking) _check = Start(Check());
}
void PlayAreaChecker::StopCheck() {
  _ballState = BallState::Unknown;
  _isChecking = false;
  _check.Stop();
}

Routine PlayAreaChecker::Check() {
  constexpr float longestStart = 1.5f, longestOutside = 4.2f, longestShot = 30;
  float shot = 0, outside = 0;
  const char* loss = nullptr;
  while (!loss) {
    co_await NextFrame();
    const float seconds = Clock::Instance().FrameTime();
    shot += seconds;
    // Unknown counts as outside. Coming back inside clears the time: 3 seconds out, a return and 2
    // more seconds out are no loss.
    outside = _ballState == BallState::Inside ? 0 : outside + seconds;
    if (_ballState == BallState::Unknown && outside >= longestStart)
      loss = "Ball stuck at shoot!";
    else if (outside >= longestOutside)
      loss = "Ball stuck outside!";
    else if (shot >= longestShot)
      loss = "Shoot took more than 30 seconds!";
  }
  LogManager::LogError(LogTag::SpaceTrip, "Space Trip Play Area Checker: {0}", loss);
  _onLost();
}
}  // namespace game
