#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "foundation/Namespace.h"

namespace game {
// Measures real time, without what passes while the game sleeps in the background.
class FocusAwareStopwatch : public Life {
 public:
  FocusAwareStopwatch();
  float ElapsedSeconds() const;

 private:
  void OnPaused(bool sleeps);
  double _startTime, _totalPausedSeconds = 0, _pauseStartTime = 0;
  bool _isPaused = false;
  Subscription _paused;
};

// The precision with which reports tell measured times.
double RoundToMilliseconds(double seconds);
}  // namespace game
