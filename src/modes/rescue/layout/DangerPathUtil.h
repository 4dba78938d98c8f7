#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// For tools with which the route of a creeping danger is drawn.
struct DangerPathUtil {
  // Points at equal distances along the line, both of its ends among them. A line has at least two.
  static std::vector<Vec2> ResampleByArcLength(const std::vector<Vec2>& polyline, int count);
  // The index of the piece that comes nearest to the point, or -1 if there is no piece.
  static int NearestSegment(const std::vector<Vec2>& polyline, Vec2 point);
  // The point between `a` and `b` that lies nearest to `point`.
  static Vec2 ClosestOnSegment(Vec2 a, Vec2 b, Vec2 point);
};
}  // namespace game
