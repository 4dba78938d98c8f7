#include "foundation/helpers/BezierUtils.h"

namespace game {
Vec3 BezierUtils::CalculateCubicBezierPoint(Vec3 start, Vec3 reference1, Vec3 reference2, Vec3 end, float t) {
  const float u = 1 - t;
  return u * u * u * start + 3 * u * u * t * reference1 + 3 * u * t * t * reference2 + t * t * t * end;
}

std::vector<Vec3> BezierUtils::CalculateCubicBezierPath(Vec3 start, Vec3 reference1, Vec3 reference2, Vec3 end,
                                                        int resolution) {
  std::vector<Vec3> path;
  for (int i = 0; i <= resolution; ++i)
    path.push_back(CalculateCubicBezierPoint(start, reference1, reference2, end, float(i) / float(resolution)));
  return path;
}

std::vector<float> BezierUtils::CalculateDistances(const std::vector<Vec3>& path) {
  std::vector<float> distances(path.size());
  for (size_t i = 1; i < path.size(); ++i) distances[i] = distances[i - 1] + glm::distance(path[i - 1], path[i]);
  return distances;
}
float BezierUtils::CalculateLength(const std::vector<Vec3>& path) {
  return path.empty() ? 0 : CalculateDistances(path).back();
}
}  // namespace game
