#pragma once
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// Cuts the area inside an outline into convex pieces of at most that many corners. The outline may run either way
// round. What is too thin to be touched is left out.
std::vector<std::vector<Vec2>> ConvexPieces(const std::vector<Vec2>& outline, size_t mostCorners);

// Leaves out points that lie no farther than `tolerance` from the simplified line. The first and the last one stay.
std::vector<Vec2> SimplifyLine(const std::vector<Vec2>& points, float tolerance);
float DistanceToSegment(Vec2 point, Vec2 a, Vec2 b);
}  // namespace engine
