#pragma once
#include <cstdint>

#include "foundation/scopes/Service.h"
#include "foundation/texts/TimeUtils.h"
#include "system/FocusService.h"

namespace game {
// The game's one clock: the device's, put right by what the server said last. All that has a time limit reads it and
// computes from it; the tick is a reminder to look, and no counter.
class TimeService final : public ComponentService<TimeService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Update() override { Tick(); }

  TimeUtils::Utc CurrentDateTime() const { return _currentDateTime; }
  int64_t CurrentTimeInSeconds() const;
  int64_t CurrentTimeInMilliseconds() const;
  // Also where the service is not there yet.
  static int64_t GetCurrentDateTimeInMilliseconds();

  // What the clock on the wall shows, counted as if it were UTC. Only good against the two below.
  int64_t CurrentLocalTimeInSeconds() const { return _currentLocalTimeInSeconds; }
  int64_t NextLocalMidnightTimeInSeconds() const { return _nextLocalMidnightTimeInSeconds; }
  int64_t LeftLocalTimeUntilNextMidnightInSeconds() const {
    return _nextLocalMidnightTimeInSeconds - _currentLocalTimeInSeconds;
  }

  // Once for every second that is shown, however many have passed; not while scenes change.
  Event<> OnSecondPass;
  void SetTimeActionsEnabled(bool enabled);

  // The server's second. True where one of the clocks was moved by more than two minutes since the last time.
  bool UpdateServerTime(int64_t serverTime);

 private:
  void Tick();
  void UpdateNextLocalMidnightTimeInSeconds();

  TimeUtils::Utc _currentDateTime;
  int64_t _currentLocalTimeInSeconds = 0, _nextLocalMidnightTimeInSeconds = 0, _tickedSecond = 0;
  int64_t _serverTimeDifference = 0;  // device minus server, in seconds
  bool _isTimeActionsEnabled = false;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
