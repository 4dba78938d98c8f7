#pragma once
#include <algorithm>

#include "engine/core/Random.h"
#include "foundation/Namespace.h"

namespace game {
// For how many seconds to leave a server alone that has failed: twice as long after each further failure, and each time
// a little different, so that the games of all players do not come back in the same second.
inline double GrowingPause(double first, int furtherFailures, double longest = 80) {
  constexpr int mostDoublings = 10;
  constexpr float variation = 0.25f;
  return std::min(first * (1 << std::min(furtherFailures, mostDoublings)), longest) *
         Random::Instance().Float(1 - variation, 1 + variation);
}
}  // namespace game
