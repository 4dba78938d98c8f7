#pragma once
#include <cstdint>

namespace game {
class MathUtils {
 public:
  // Maps a value from one range to another. The value may lie outside of the ranges.
  static float MapValue(float value, float minValue, float maxValue, float targetMin, float targetMax);
  // The same, but the result stays within the target range, which may also run downwards.
  static float MapValueClamped(float value, float minValue, float maxValue, float targetMin, float targetMax);
  static float MapValueClamped01(float value, float minValue, float maxValue) {
    return MapValueClamped(value, minValue, maxValue, 0, 1);
  }

  // How much of a ring is filled by a share from 0 to 1, when its first and last parts always take a fixed piece of it:
  // up to `startRatio` it fills `startWeight`, from 1 - `endRatio` on the last `endWeight`.
  static float GetFillRatio(float share, float startRatio, float endRatio, float startWeight, float endWeight);

  // Follows a target like a spring that never swings beyond it, `smoothTime` seconds behind. The speed is kept for the
  // next call.
  static float SmoothDamp(float value, float target, float& speed, float smoothTime, float seconds);
};

// Flags in whole numbers. Positions beyond the last bit begin again at the first.
class BitwiseUtils {
 public:
  static bool IsBitSet(int value, int position) { return uint32_t(value) >> (position & 31) & 1; }
  static bool IsBitSet(int64_t value, int position) { return uint64_t(value) >> (position & 63) & 1; }
  static void ChangeBit(int& value, int position, bool set);
  static void ChangeBit(int64_t& value, int position, bool set);
  // 0 for negative values.
  static int GetNumberOfSetBits(int64_t value);
};
}  // namespace game
