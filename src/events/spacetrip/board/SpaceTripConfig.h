#pragma once
#include <array>
#include <optional>

#include "system/AndroidHapticService.h"

// The numbers by which the board of the space trip plays. Forces act on a ball of mass 1 for one step.
namespace game::SpaceTripConfig {
// The board was tuned in a smaller size, and all forces and shares grew with it.
inline constexpr float BoardScale = 1.0795f;
inline constexpr float BallGravityScale = 2 * BoardScale;

// How something pushes a ball away that touches it.
struct BlockerConfig {
  float Force;             // of a hit from above
  float RandomForce;       // up to this share more
  float ForceBottom;       // of a hit from below, where that differs
  float BottomThreshold;   // a ball this far below the middle hits from below
  float AngleRandomRange;  // degrees
  bool HasBottomHit = true;
  std::optional<HapticFeedbackType> Haptic = {};
};
inline constexpr BlockerConfig Scaled(BlockerConfig config) {
  config.Force *= BoardScale;
  config.RandomForce *= BoardScale;
  config.ForceBottom *= BoardScale;
  config.BottomThreshold *= BoardScale;
  return config;
}
inline constexpr BlockerConfig MiddleBumper = Scaled({450, 0.2f, 50, 0, 15, true, HapticFeedbackType::Light});
inline constexpr BlockerConfig SideBumper = Scaled({600, 0.2f, 50, 0, 30, true, HapticFeedbackType::Light});
inline constexpr BlockerConfig Blocker = Scaled({100, 0.2f, 50, -0.05f, 15, true, HapticFeedbackType::Selection});
inline constexpr BlockerConfig Wall = Scaled({100, 0.1f, 0, 0, 15, false});

inline constexpr float SlingshotMinForce = 709, SlingshotMaxForce = 2267, SlingshotForceMultiplier = 324;

// Balls for one shot, and points for each bumper that it hits.
inline constexpr std::array AvailableBallMultipliers = {1, 5, 10, 20, 50, 100};
// The bumper hit of a shot that brings ten times the points, and the last one that counts.
inline constexpr int JackpotHitCount = 11;
}  // namespace game::SpaceTripConfig
