#pragma once

namespace game {
// Converts frames to seconds. Many animations were designed in frames, 60 a second.
constexpr float Frames(float count) {
  return count / 60;
}
}  // namespace game
