#pragma once
#include <chrono>
#include <vector>

#include "engine/core/FrameProbe.h"

// Measures what each phase of a frame costs, for ./play --stats. Prints a table at its end and, if `isWatched`, every
// few seconds.
class Stats final : public engine::FrameProbe {
 public:
  explicit Stats(bool isWatched) : _isWatched(isWatched) {}
  ~Stats() { Print(); }

  void Begin(const char* phase) override;

 private:
  using Clock = std::chrono::steady_clock;
  struct Cost {
    double Seconds = 0;
    long Allocations = 0;
  };
  struct Phase {
    const char* Name;
    Cost Frame{}, Total{};  // of the present frame, and of all since the last table
    double Slowest = 0;
  };
  void EndFrame();
  void Print();

  const bool _isWatched;
  std::vector<Phase> _phases{Phase{"whole frame"}};  // the others follow in their order
  size_t _current = 0;                               // none while 0
  Clock::time_point _since, _lastTable = Clock::now();
  long _allocationsBefore = 0;
  int _frames = 0;
};
