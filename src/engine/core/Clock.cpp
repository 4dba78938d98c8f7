#include "engine/core/Clock.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "engine/core/Log.h"

namespace engine {
using namespace std::chrono;
namespace {
// Unlike steady_clock, this clock goes on while the device sleeps.
double SinceDeviceStart() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}
const double ProcessStart = SinceDeviceStart();

seconds DeviceOffset() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  tzset();  // the player may have travelled, and localtime_r alone need not notice it
  localtime_r(&now, &local);
  return seconds(local.tm_gmtoff);
}
}  // namespace

Clock::Clock(bool followsDevice)
    : _followsDevice(followsDevice),
      // Without a window the clock starts at a fixed time, so that a run can be repeated.
      _utcAtStart(followsDevice ? floor<microseconds>(system_clock::now())
                                : Utc(sys_days(year(2026) / 1 / 5) + hours(12))),
      _localOffset(followsDevice ? DeviceOffset() : seconds(0)) {
  if (followsDevice) _stepped = RealTime();
}

double Clock::RealTime() const {
  return _followsDevice ? SinceDeviceStart() - ProcessStart : _stepped;
}

Clock::Utc Clock::UtcNow() const {
  return _followsDevice ? floor<microseconds>(system_clock::now())
                        : _utcAtStart + microseconds(std::llround(_stepped * 1e6));
}
seconds Clock::LocalOffset() const {
  return _followsDevice ? DeviceOffset() : _localOffset;
}
seconds Clock::StandardOffset() const {
  return _followsDevice ? seconds(-timezone) : _localOffset;  // DeviceOffset has set it
}
void Clock::SetUtc(Utc now) {
  Assert(!_followsDevice, "the device's own clock cannot be set");
  _utcAtStart += now - UtcNow();
}
void Clock::SetLocalOffset(seconds offset) {
  _localOffset = offset;
}

void Clock::Advance(double seconds) {
  ++_frame;
  _stepped += seconds;
  _unscaledFrameTime = float(std::clamp(seconds, 0.0, 0.1));
  _frameTime = _unscaledFrameTime * _timeScale;
  _gameTime += _frameTime;
}
}  // namespace engine
