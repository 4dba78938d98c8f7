#pragma once
#include <chrono>

#include "engine/core/Single.h"

namespace engine {
// Every clock of the game. In a window it follows the device; headless it moves only with the frames, and tests set it.
class Clock : public Single<Clock> {
 public:
  using Utc = std::chrono::sys_time<std::chrono::microseconds>;

  explicit Clock(bool followsDevice);

  long FrameNumber() const { return _frame; }
  // Seconds of game time that this frame counts, at most 0.1.
  float FrameTime() const { return _frameTime; }
  // The same without the time scale.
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
  // From now on the device's clock is said to show this.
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
