#pragma once
#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace game {
// In a dialog that fills the screen, the timer stands in the middle, as high as the button in the left corner. Under a
// notch there is less room above `below`, where other things begin: then the timer gets smaller, or goes beside the
// button if the screen is wide enough.
inline void PlaceTimer(SceneObject& timer, Vec3 button, float scale, float below) {
  constexpr float height = 1.12f, aboveButton = 0.65f, least = 0.5f, small = 0.7f, wide = 7.2f;
  scale = std::clamp((button.y + aboveButton - below) / height, least, scale);
  const bool isBeside = scale < small && button.x < -wide;
  if (isBeside) scale = small;
  timer.SetLocalScale(scale);
  timer.SetLocalPosition(isBeside ? button + Vec3(1.95f, 0, 0)
                                  : Vec3(0, std::max(button.y, below + scale * height / 2), 0));
}
}  // namespace game
