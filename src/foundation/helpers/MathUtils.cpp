/*
 * Calculations on floats and on the bits of whole numbers. Nothing is stored between calls:
 * SmoothDamp hands its speed back to the caller.
 */
#include "foundation/helpers/MathUtils.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace game {
float MathUtils::MapValue(float value, float minValue, float maxValue, float targetMin, float targetMax) {
  return (value - minValue) / (maxValue - minValue) * (targetMax - targetMin) + targetMin;
}
float MathUtils::MapValueClamped(float value, float minValue, float maxValue, float targetMin, float targetMax) {
  // clamp needs the lower bound first, which a target range from 1 down to 0 would not give.
  const auto [low, high] = std::minmax(targetMin, targetMax);
  return std::clamp(MapValue(value, minValue, maxValue, targetMin, targetMax), low, high);
}

float MathUtils::GetFillRatio(float share, float startRatio, float endRatio, float startWeight, float endWeight) {
  // With both ratios 0.1 and both weights 0.2, a share of 0.05 gives 0.1, 0.3 gives 0.35 and 0.95
  // gives 0.9. The two exits also keep a ratio of 0 from becoming a divisor.
  if (share <= 0) return 0;
  if (share >= 1) return 1;
  if (share <= startRatio) return share * startWeight / startRatio;
  if (share <= 1 - endRatio)
    return startWeight + (share - startRatio) * (1 - startWeight - endWeight) / (1 - startRatio - endRatio);
  return 1 - endWeight + (share - (1 - endRatio)) * endWeight / endRatio;
}

float MathUtils::SmoothDamp(float value, float target, float& speed, float smoothTime, float seconds) {
  // Solves the critically damped spring exactly for the elapsed time, so two half steps end where
  // one whole step does, up to rounding. `smoothTime` must be above 0.
  const float stiffness = 2 / smoothTime, left = std::exp(-stiffness * seconds);
  const float distance = value - target, change = (speed + stiffness * distance) * seconds;
  speed = (speed - stiffness * change) * left;
  return target + (distance + change) * left;
}

void BitwiseUtils::ChangeBit(int& value, int position, bool set) {
  // Shifted as unsigned so that position 31, the sign bit, works too; 33 becomes 1.
  const int bit = int(1u << (position & 31));
  value = set ? value | bit : value & ~bit;
}
void BitwiseUtils::ChangeBit(int64_t& value, int position, bool set) {
  const auto bit = int64_t(uint64_t(1) << (position & 63));
  value = set ? value | bit : value & ~bit;
}
int BitwiseUtils::GetNumberOfSetBits(int64_t value) {
  return value > 0 ? std::popcount(uint64_t(value)) : 0;
}
}  // namespace game
