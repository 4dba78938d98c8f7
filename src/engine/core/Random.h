#pragma once
#include <random>

#include "engine/core/Single.h"

namespace engine {
// The random numbers of the whole game. Only the layout of levels has a generator of its own.
class Random : public Single<Random> {
 public:
  // Without a window the numbers are the same in every run, so that a run can be repeated.
  explicit Random(bool headless) : _source(headless ? 1 : std::random_device()()) {}
  // A number from `from` to just below `to`. Returns `from` when the range is empty.
  int Int(int from, int to);
  // A number from a to b. Both are possible.
  float Float(float a, float b);

 private:
  std::mt19937 _source;
};
}  // namespace engine
