#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Measures of outlines, which may run either way round.
struct PolygonRaster {
  static bool Contains(const std::vector<Vec2>& polygon, Vec2 point);
  // How far the farthest corner and the nearest edge lie from the origin. Inradius is 0 if the origin is outside.
  static float Circumradius(const std::vector<Vec2>& polygon);
  static float Inradius(const std::vector<Vec2>& polygon);
  static float Area(const std::vector<Vec2>& polygon);
};
}  // namespace game
