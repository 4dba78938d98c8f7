#pragma once

namespace game {
// In seconds: the times of many animations were drawn in frames, 60 a second.
constexpr float Frames(float count) {
  return count / 60;
}
}  // namespace game
