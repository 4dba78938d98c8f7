#include "engine/core/Random.h"

namespace engine {
// The distributions of the standard library may give other numbers in another version of it. These two never change.
int Random::Int(int from, int to) {
  if (to <= from) return from;
  const auto range = uint64_t(int64_t(to) - from);
  return int(from + int64_t((uint64_t(_source()) * range) >> 32));
}
float Random::Float(float a, float b) {
  return a + (b - a) * (float(_source() >> 8) / float((1 << 24) - 1));
}
}  // namespace engine
