/*
 * Turns the engine's pause signal into two ordered events and keeps count of the time spent away.
 * Registered connects to the engine, and OnPaused does the rest. It updates the counter and times
 * before raising an event, so subscribers read current values.
 */
#include "system/FocusService.h"

#include "engine/Engine.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"

namespace game {
COMPONENT(FocusService);

void FocusService::Registered() {
  _paused = Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) { OnPaused(sleeps); }});
}
FocusService::FocusSubscription FocusService::Subscribe(const Callback<bool>& action, int focusInOrder,
                                                        int focusOutOrder) {
  return {_onFocusIn.Subscribe(action, focusInOrder), _onFocusOut.Subscribe(action, focusOutOrder)};
}

void FocusService::OnPaused(bool sleeps) {
  const double now = Clock::Instance().RealTime();
  if (sleeps) {
    _didFocusOut = true;
    ++_focusCounter;
    _lastFocusOutTime = now;
    _onFocusOut(false);
    LogManager::LogInfo(LogTag::Device, "Game paused - Focus counter: {0}", _focusCounter);
  } else if (std::exchange(_didFocusOut, false)) {  // some phones wake a game that never slept
    ++_focusCounter;
    // Sleeping at 100 seconds and waking at 130 adds 30 to the total.
    const double duration = now - _lastFocusOutTime;
    _totalFocusedOutTime += duration;
    LogManager::LogInfo(LogTag::Device, "Game resumed - Focus counter: {0} - Duration: {1}", _focusCounter, duration);
    _onFocusIn(true);
  }
}
}  // namespace game
