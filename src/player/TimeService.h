#pragma once
#include <cstdint>
#include <optional>

#include "foundation/scopes/Service.h"
#include "foundation/texts/TimeUtils.h"
#include "system/FocusService.h"

namespace game {
// The game's one clock: the device's, corrected by what the server said last. Everything with a time limit computes
// from it. OnSecondPass is only a reminder to look again, and must not be counted.
class TimeService final : public ComponentService<TimeService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Update() override { Tick(); }

  TimeUtils::Utc CurrentDateTime() const { return _currentDateTime; }
  int64_t CurrentTimeInSeconds() const;
  int64_t CurrentTimeInMilliseconds() const;
  // Works also before the service exists.
  static int64_t GetCurrentDateTimeInMilliseconds();

  // The local time of the device, counted as if it were UTC. Compare it only with the two local times below.
  int64_t CurrentLocalTimeInSeconds() const { return _currentLocalTimeInSeconds; }
  int64_t NextLocalMidnightTimeInSeconds() const { return _nextLocalMidnightTimeInSeconds; }
  int64_t LeftLocalTimeUntilNextMidnightInSeconds() const {
    return _nextLocalMidnightTimeInSeconds - _currentLocalTimeInSeconds;
  }

  // Raised when the second has changed, once also when several seconds have passed. It is not raised while scenes
  // change.
  Event<> OnSecondPass;
  void SetTimeActionsEnabled(bool enabled);

  // Takes the time of the server, in seconds. Returns true when one of the clocks was moved by more than two minutes
  // since the last call.
  bool UpdateServerTime(int64_t serverTime);

  // Whether that second has come on the server as well. Ask this before something is ended or deleted for good: the
  // player may have set his clock ahead. False until the server has told the time since the game started or woke up. If
  // there is no server, the device's clock counts.
  bool IsSurelyPast(int64_t second) const;
  // Takes the server's time for IsSurelyPast, in seconds.
  void OnServerTime(int64_t serverTime);

 private:
  void Tick();
  void UpdateNextLocalMidnightTimeInSeconds();

  TimeUtils::Utc _currentDateTime;
  int64_t _currentLocalTimeInSeconds = 0, _nextLocalMidnightTimeInSeconds = 0, _tickedSecond = 0;
  int64_t _serverTimeDifference = 0;       // device minus server, in seconds
  std::optional<int64_t> _toldDifference;  // the same, if the server has told it since the game woke up
  bool _isTimeActionsEnabled = false;
  FocusService::FocusSubscription _focusChanged;
};
}  // namespace game
