#pragma once
#include <random>

#include "engine/core/Single.h"

namespace engine {
// The one shared stream of chance. Levels are laid out by a generator of their own.
class Random : public Single<Random> {
 public:
  // Headless runs draw the same each time, so that two of them are alike.
  explicit Random(bool headless) : _source(headless ? 1 : std::random_device()()) {}
  // From `from` to below `to`; `from` where the range is empty.
  int Int(int from, int to);
  // From a to b, both included.
  float Float(float a, float b);

 private:
  std::mt19937 _source;
};
}  // namespace engine
