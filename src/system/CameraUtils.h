#pragma once
#include "foundation/Namespace.h"

namespace engine {
class Camera;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The screen's shape, from wide to tall.
enum class AspectRatio { RatioLow, Ratio3X4, Ratio9X16, Ratio9X21, RatioHigh };

class CameraUtils {
 public:
  static AspectRatio CalculateRatio();
  // Half the height of what is seen. Tall screens always show 9.5 units across; wide ones more.
  static float CalculateOrthographicSize(const Camera& camera, AspectRatio ratio);
};

class BackgroundUtils {
 public:
  // Makes a picture cover an area of that size, and moves its tall part out of sight on wide screens.
  static void UpdateTransform(SpriteRenderer& renderer, float width, float height, AspectRatio ratio);
};
}  // namespace game
