/*
 * Cuts outlines into convex pieces with a limited number of corners, and thins out lines.
 * ConvexPieces cleans the outline, makes it run counterclockwise, cuts it into triangles and joins
 * these again while they stay convex and small enough. Pieces copy their corners unchanged, so
 * shared edges can be found by exact comparison.
 */
#include "engine/physics2d/Outline.h"

#include <algorithm>

namespace engine {
namespace {
using Outline = std::vector<Vec2>;

constexpr float Nearest = 0.005f;  // corners that lie closer count as one

// Twice the area of a triangle; negative when it runs clockwise.
float Turn(Vec2 a, Vec2 b, Vec2 c) {
  return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
// Adds signed triangles around the first corner, so the parts outside a concave outline cancel
// out. Fewer than three corners give 0.
float Area(const Outline& outline) {
  float area = 0;
  for (size_t i = 2; i < outline.size(); ++i) area += Turn(outline[0], outline[i - 1], outline[i]) / 2;
  return area;
}
bool IsConvex(const Outline& outline) {
  const size_t n = outline.size();
  // Expects counterclockwise corners. The small tolerance lets straight ones pass.
  for (size_t i = 0; i < n; ++i)
    if (Turn(outline[i], outline[(i + 1) % n], outline[(i + 2) % n]) < -1e-6f) return false;
  return true;
}

// The corner must turn left, and no other corner may lie in its triangle or on the border. Corners
// equal to a, b or c are passed over.
bool IsEar(const Outline& rest, size_t i) {
  const size_t n = rest.size();
  const Vec2 a = rest[(i + n - 1) % n], b = rest[i], c = rest[(i + 1) % n];
  if (Turn(a, b, c) <= 0) return false;
  return std::none_of(rest.begin(), rest.end(), [&](Vec2 p) {
    return p != a && p != b && p != c && Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 && Turn(c, a, p) >= 0;
  });
}

// Puts two pieces together along an edge that they share; empty when they share none, or when that would not be convex.
Outline Joined(const Outline& a, const Outline& b, size_t mostCorners) {
  // The two ends of the shared edge count once: two triangles give 3 + 3 - 2 = 4 corners.
  if (a.size() + b.size() - 2 > mostCorners) return {};
  for (size_t i = 0; i < a.size(); ++i)
    for (size_t j = 0; j < b.size(); ++j) {
      // Both pieces run counterclockwise, so they pass the shared edge in opposite directions.
      if (a[i] != b[(j + 1) % b.size()] || a[(i + 1) % a.size()] != b[j]) continue;
      Outline joined;
      for (size_t k = 1; k <= a.size(); ++k) joined.push_back(a[(i + k) % a.size()]);
      for (size_t k = 2; k < b.size(); ++k) joined.push_back(b[(j + k) % b.size()]);
      return IsConvex(joined) ? joined : Outline();
    }
  return {};
}
}  // namespace

std::vector<Outline> ConvexPieces(const Outline& outline, size_t mostCorners) {
  Outline rest;
  for (const Vec2 corner : outline)
    if (rest.empty() || glm::distance(rest.back(), corner) > Nearest) rest.push_back(corner);
  while (rest.size() > 1 && glm::distance(rest.front(), rest.back()) <= Nearest) rest.pop_back();
  // IsConvex and IsEar both depend on this direction.
  if (Area(rest) < 0) std::reverse(rest.begin(), rest.end());

  std::vector<Outline> pieces;
  // An outline with fewer than three corners also counts as convex; the area check at the end
  // removes it.
  if (rest.size() <= mostCorners && IsConvex(rest)) {
    pieces.push_back(std::move(rest));
  } else {
    while (rest.size() >= 3) {
      size_t ear = 0;
      while (ear < rest.size() && !IsEar(rest, ear)) ++ear;
      if (ear == rest.size()) ear = 0;  // the outline crosses itself, and any cut will do
      const size_t n = rest.size();
      pieces.push_back({rest[(ear + n - 1) % n], rest[ear], rest[(ear + 1) % n]});
      // Each round removes one corner, so the loop ends: five corners give three triangles.
      rest.erase(rest.begin() + long(ear));
    }
    for (size_t i = 0; i < pieces.size(); ++i)
      for (size_t j = i + 1; j < pieces.size();) {
        Outline joined = Joined(pieces[i], pieces[j], mostCorners);
        if (joined.empty()) {
          ++j;
        } else {
          pieces[i] = std::move(joined);
          pieces.erase(pieces.begin() + long(j));
          j = i + 1;  // the larger piece may now fit to one that did not fit before
        }
      }
  }
  std::erase_if(pieces, [](const Outline& piece) { return Area(piece) < 1e-4f; });
  return pieces;
}

float DistanceToSegment(Vec2 point, Vec2 a, Vec2 b) {
  const Vec2 way = b - a;
  const float square = glm::dot(way, way);
  // Avoids a division by almost zero when both ends coincide.
  if (square < 1e-12f) return glm::distance(point, a);
  return glm::distance(point, a + way * Clamp01(glm::dot(point - a, way) / square));
}

// Keeps both ends and splits at the point farthest from the line between them. With tolerance 0.5,
// (0, 0), (1, 0.1), (2, 1), (3, 0) splits at (2, 1) and loses (1, 0.1), which is only 0.36 away
// from its half.
std::vector<Vec2> SimplifyLine(const std::vector<Vec2>& points, float tolerance) {
  if (tolerance <= 0 || points.size() < 3) return points;
  size_t farthest = 0;
  float most = tolerance;
  for (size_t i = 1; i + 1 < points.size(); ++i)
    if (const float away = DistanceToSegment(points[i], points.front(), points.back()); away > most) {
      farthest = i;
      most = away;
    }
  // The search starts at 1, so 0 means that no point is beyond the tolerance.
  if (farthest == 0) return {points.front(), points.back()};
  const auto middle = points.begin() + long(farthest);
  auto line = SimplifyLine({points.begin(), middle + 1}, tolerance);
  const auto rest = SimplifyLine({middle, points.end()}, tolerance);
  // Both halves contain the middle point, so the second one is added without it.
  line.insert(line.end(), rest.begin() + 1, rest.end());
  return line;
}
}  // namespace engine
