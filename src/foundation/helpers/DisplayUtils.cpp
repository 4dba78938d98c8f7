#include "foundation/helpers/DisplayUtils.h"

#include "engine/core/Random.h"

namespace game {
Vec3 DisplayUtils::GetCollectObjectPosition(int total, int index, float side) {
  static constexpr Vec2 places[] = {{1.46f, 0.27f}, {2.48f, -0.19f}, {2.92f, 0.4f},   {2.4f, 0.09f},   {1.88f, -0.13f},
                                    {2.21f, 0.06f}, {2.32f, 0.32f},  {2.16f, -0.07f}, {2.41f, -0.12f}, {1.91f, 0.28f}};
  if (total == 1) return {1.46f * side, 0.115f, 0};
  if (total == 2 && index == 1) return {2.48f * side, -0.198f, 0};
  const bool isLaidOut = (total >= 2 && total <= 4) || total == 6 || total == 10;
  if (isLaidOut && index >= 0 && index < total) return {places[index].x * side, places[index].y, 0};
  const float x = 2 + Random::Instance().Float(-0.5f, 0.5f);
  return {x, Random::Instance().Float(-0.5f, 0.5f), 0};
}

float DisplayUtils::GetCollectDelay(int total) {
  switch (total) {
    case 1:
      return 0;
    case 6:
      return 0.12f;
    case 10:
      return 0.085f;
    default:
      return 0.15f;
  }
}
}  // namespace game
