/*
 * Spreads points evenly along a line by its summed lengths, and finds its nearest piece by
 * measuring to the closest point of each.
 */
#include "modes/rescue/layout/DangerPathUtil.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace game {
std::vector<Vec2> DangerPathUtil::ResampleByArcLength(const std::vector<Vec2>& polyline, int count) {
  if (polyline.size() < 2) return polyline;
  std::vector<float> ways{0};  // to each point
  for (size_t i = 1; i < polyline.size(); ++i)
    ways.push_back(ways.back() + glm::distance(polyline[i - 1], polyline[i]));
  const int pieces = std::max(count - 1, 1);
  std::vector<Vec2> points;
  for (int i = 0; i <= pieces; ++i) {
    const float way = ways.back() * float(i) / float(pieces);
    // The search leaves out the first and the last point, so `next` is from 1 to the last index.
    // With ways 0, 3 and 4, way 2 gives `next` 1 and a share of 2/3.
    const auto next = std::lower_bound(ways.begin() + 1, ways.end() - 1, way) - ways.begin();
    const float from = ways[next - 1], length = ways[next] - from;
    points.push_back(glm::mix(polyline[next - 1], polyline[next], length > 1e-6f ? Clamp01((way - from) / length) : 0));
  }
  return points;
}

int DangerPathUtil::NearestSegment(const std::vector<Vec2>& polyline, Vec2 point) {
  int nearest = -1;
  float least = 0;
  for (size_t i = 0; i + 1 < polyline.size(); ++i) {
    const float distance = glm::distance(ClosestOnSegment(polyline[i], polyline[i + 1], point), point);
    // The first piece is taken whatever its distance; on a tie the earlier one stays.
    if (nearest >= 0 && distance >= least) continue;
    nearest = int(i);
    least = distance;
  }
  return nearest;
}

Vec2 DangerPathUtil::ClosestOnSegment(Vec2 a, Vec2 b, Vec2 point) {
  const Vec2 way = b - a;
  const float squaredLength = glm::dot(way, way);
  return squaredLength <= 1e-12f ? a : a + way * Clamp01(glm::dot(way, point - a) / squaredLength);
}
}  // namespace game
