/*
 * Tests points against outlines and measures outlines by walking their edges, including the one
 * from the last corner back to the first. Inradius asks Contains first, because the distance to
 * the nearest edge does not tell on which side of it the origin lies.
 */
#include "modes/rescue/layout/PolygonRaster.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/physics2d/Outline.h"

namespace game {
// Calls `visit` with the ends of each edge.
template <class Visit>
static void ForEachEdge(const std::vector<Vec2>& polygon, Visit visit) {
  for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) visit(polygon[before], polygon[i]);
}

bool PolygonRaster::Contains(const std::vector<Vec2>& polygon, Vec2 point) {
  if (polygon.size() < 3) return false;
  bool isInside = false;
  ForEachEdge(polygon, [&](Vec2 a, Vec2 b) {
    // Counts the edges that a ray to the right crosses: an odd number means inside. Level edges
    // fail the first comparison, so the division is never by zero.
    if ((point.y < a.y) != (point.y < b.y) && point.x < b.x + (point.y - b.y) * (a.x - b.x) / (a.y - b.y))
      isInside = !isInside;
  });
  return isInside;
}
float PolygonRaster::Circumradius(const std::vector<Vec2>& polygon) {
  float radius = 0;
  for (const Vec2 corner : polygon) radius = std::max(radius, glm::length(corner));
  return radius;
}
float PolygonRaster::Inradius(const std::vector<Vec2>& polygon) {
  if (!Contains(polygon, Vec2(0))) return 0;
  float radius = std::numeric_limits<float>::max();
  ForEachEdge(polygon, [&](Vec2 a, Vec2 b) { radius = std::min(radius, DistanceToSegment(Vec2(0), a, b)); });
  return radius;
}
float PolygonRaster::Area(const std::vector<Vec2>& polygon) {
  if (polygon.size() < 3) return 0;
  float sum = 0;
  ForEachEdge(polygon, [&](Vec2 a, Vec2 b) { sum += a.x * b.y - b.x * a.y; });
  return std::abs(sum) / 2;
}
}  // namespace game
