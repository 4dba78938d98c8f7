#pragma once
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// Cuts the area inside an outline into convex pieces of at most that many corners. The outline may run either way
// round. What is too thin to be touched is left out.
std::vector<std::vector<Vec2>> ConvexPieces(const std::vector<Vec2>& outline, size_t mostCorners);
}  // namespace engine
