#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// The curves along which things and rewards fly.
class BezierUtils {
 public:
  static Vec3 CalculateCubicBezierPoint(Vec3 start, Vec3 reference1, Vec3 reference2, Vec3 end, float t);
  // The path arrives at its end in a straight line, because the last two control points are the same.
  static Vec3 CalculateCubicBezierPoint(Vec3 start, Vec3 reference, Vec3 end, float t) {
    return CalculateCubicBezierPoint(start, reference, end, end, t);
  }
  // resolution + 1 points, from start to end.
  static std::vector<Vec3> CalculateCubicBezierPath(Vec3 start, Vec3 reference1, Vec3 reference2, Vec3 end,
                                                    int resolution);
  static std::vector<Vec3> CalculateCubicBezierPath(Vec3 start, Vec3 reference, Vec3 end, int resolution) {
    return CalculateCubicBezierPath(start, reference, end, end, resolution);
  }

  static float CalculateLength(const std::vector<Vec3>& path);
  // How far along the path each of its points lies.
  static std::vector<float> CalculateDistances(const std::vector<Vec3>& path);
};
}  // namespace game
