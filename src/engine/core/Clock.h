#pragma once
#include <chrono>

#include "engine/core/Single.h"

namespace engine {
// All clocks of the game. With a window they follow the device. Without one they move only with the frames, and tests
// can set them.
class Clock : public Single<Clock> {
 public:
  using Utc = std::chrono::sys_time<std::chrono::microseconds>;

  explicit Clock(bool followsDevice);

  long FrameNumber() const { return _frame; }
  // The game time of this frame in seconds: at most 0.1, times the time scale.
  float FrameTime() const { return _frameTime; }
  // The same, but the time scale does not change it.
  float UnscaledFrameTime() const { return _unscaledFrameTime; }
  double GameTime() const { return _gameTime; }
  // Seconds since the process started.
  double RealTime() const;
  float TimeScale() const { return _timeScale; }
  void SetTimeScale(float scale) { _timeScale = scale; }

  // The device's clock. It may jump, also backwards, when the player sets it.
  Utc UtcNow() const;
  std::chrono::seconds LocalOffset() const;
  // The same without daylight saving.
  std::chrono::seconds StandardOffset() const;
  // Sets the device's clock, as the game sees it.
  void SetUtc(Utc now);
  void SetLocalOffset(std::chrono::seconds offset);

  // Called by the engine at the start of each frame.
  void Advance(double seconds);

 private:
  const bool _followsDevice;
  long _frame = 0;
  float _frameTime = 0, _unscaledFrameTime = 0, _timeScale = 1;
  double _gameTime = 0, _stepped = 0;
  Utc _utcAtStart;
  std::chrono::seconds _localOffset;
};
}  // namespace engine
