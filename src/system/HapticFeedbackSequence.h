#pragma once
#include <vector>

#include "system/AndroidHapticService.h"

namespace game {
// Pulses with waits between them, in seconds: the first wait comes before the first pulse, the last one repeats.
struct HapticFeedbackSequence {
  std::vector<HapticFeedbackType> Pulses;
  std::vector<float> Delays;
};

// The rhythms of boosters in a level.
class HapticFeedbackSequenceUtil {
  using enum HapticFeedbackType;
  static std::vector<HapticFeedbackType> Times(size_t count) { return std::vector(count, Light); }

 public:
  static HapticFeedbackSequence SequenceMagnetBooster() { return {Times(7), {0.267f, 0.1f}}; }
  static HapticFeedbackSequence SequenceUndoBooster() { return {{Medium, Light}, {0, 0.9f}}; }
  static HapticFeedbackSequence SequenceShuffleBooster() { return {Times(10), {0, 0.08f}}; }
  static HapticFeedbackSequence SequenceRocketFuse() { return {Times(3), {0, 0.125f}}; }
  static HapticFeedbackSequence SequenceClockShake() { return {Times(5), {0, 0.1125f}}; }
};
}  // namespace game
