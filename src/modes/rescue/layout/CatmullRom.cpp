/*
 * Turns a few knots into a dense line of points and lets callers walk along it by length.
 * SamplePolyline computes the curve once; CatmullRomPath then works only on the sampled points and
 * the distance covered up to each. GetPosition and GetFrame both use Locate to find the piece for
 * a `t`, and blend along it. Locate and Direction need at least two points, which is why their
 * callers test IsValid first.
 */
#include "modes/rescue/layout/CatmullRom.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace game {
namespace {
constexpr float Tiny = 1e-6f, LeastGap = 1e-4f;

// The line through `a` at `ta` and `b` at `tb`. An interval of almost no length gives `a`, as it
// can't be divided by.
Vec2 Interp(Vec2 a, Vec2 b, float ta, float tb, float t) {
  return tb - ta < Tiny ? a : a + (b - a) * ((t - ta) / (tb - ta));
}
// One point between the second and the third knot.
Vec2 Evaluate(const Vec2 (&p)[4], const float (&at)[4], float t) {
  const Vec2 a1 = Interp(p[0], p[1], at[0], at[1], t), a2 = Interp(p[1], p[2], at[1], at[2], t),
             a3 = Interp(p[2], p[3], at[2], at[3], t);
  const Vec2 b1 = Interp(a1, a2, at[0], at[2], t), b2 = Interp(a2, a3, at[1], at[3], t);
  return Interp(b1, b2, at[1], at[2], t);
}
}  // namespace

std::vector<Vec2> CatmullRom::SamplePolyline(const std::vector<Vec2>& knots, int subdivisions) {
  if (knots.size() < 2) return knots;
  const int pieces = std::max(subdivisions, 1);
  std::vector<Vec2> points{knots[0]};
  points.reserve(1 + (knots.size() - 1) * size_t(pieces));
  for (size_t i = 0; i + 1 < knots.size(); ++i) {
    // The first and the last knot stand in twice, as each piece needs a neighbour on both sides.
    const Vec2 p[4] = {knots[i > 0 ? i - 1 : 0], knots[i], knots[i + 1], knots[std::min(i + 2, knots.size() - 1)]};
    float at[4] = {}, way = 0;
    for (int k = 1; k < 4; ++k) {
      // Spacing by the root of the distance is what prevents loops. With distances 0, 4 and 4, as
      // in a first piece, the places are 0, 0.0001, 2 and 4.
      way += std::sqrt(glm::distance(p[k - 1], p[k]));
      at[k] = way > at[k - 1] ? way : at[k - 1] + LeastGap;  // two knots may lie at one place
    }
    for (int k = 1; k <= pieces; ++k)
      points.push_back(Evaluate(p, at, at[1] + (at[2] - at[1]) * (float(k) / float(pieces))));
  }
  return points;
}

CatmullRomPath::CatmullRomPath(const std::vector<Vec2>& knots, int subdivisionsPerSegment)
    : _points(CatmullRom::SamplePolyline(knots, subdivisionsPerSegment)) {
  float way = 0;
  for (size_t i = 0; i < _points.size(); ++i) {
    if (i > 0) way += glm::distance(_points[i - 1], _points[i]);
    _cumulative.push_back(way);
  }
}

float CatmullRomPath::ShareAt(size_t index) const {
  return Length() > Tiny ? _cumulative.at(index) / Length() : 0;
}

std::pair<size_t, float> CatmullRomPath::Locate(float t) const {
  const float way = Clamp01(t) * Length();
  const auto next = std::ranges::upper_bound(_cumulative, way);
  // The last point at or before `way` begins the piece; at `t` 1 the limit picks the last piece.
  // With distances 0, 2 and 5 and `t` 0.8, `way` is 4: piece 1, share 2/3.
  const size_t segment = std::min(size_t(std::max<long>(next - _cumulative.begin() - 1, 0)), _points.size() - 2);
  const float length = _cumulative[segment + 1] - _cumulative[segment];
  return {segment, length > Tiny ? Clamp01((way - _cumulative[segment]) / length) : 0};
}

Vec2 CatmullRomPath::GetPosition(float t) const {
  if (!IsValid()) return _points.empty() ? Vec2(0) : _points[0];
  const auto [segment, share] = Locate(t);
  return glm::mix(_points[segment], _points[segment + 1], share);
}

Vec2 CatmullRomPath::Direction(size_t segment, Vec2 otherwise) const {
  const Vec2 way = _points[segment + 1] - _points[segment];
  return glm::dot(way, way) > 1e-12f ? glm::normalize(way) : otherwise;
}
// Turns evenly from one piece's direction to the next one's.
CatmullRomPath::Frame CatmullRomPath::GetFrame(float t) const {
  if (!IsValid()) return {.Position = GetPosition(t)};
  const auto [segment, share] = Locate(t);
  const Vec2 from = Direction(segment, {1, 0}), to = Direction(std::min(segment + 1, _points.size() - 2), from);
  // Brings the turn to the shorter side: from 170 to -170 degrees is 20, not -340.
  const float turn = std::remainder(std::atan2(to.y, to.x) - std::atan2(from.y, from.x), 2 * Pi);
  const float angle = std::atan2(from.y, from.x) + share * turn;
  const Vec2 tangent{std::cos(angle), std::sin(angle)};
  return {GetPosition(t), tangent, {-tangent.y, tangent.x}};
}

// Of equally near points the first one counts.
float CatmullRomPath::NearestT(Vec2 point) const {
  if (_points.empty()) return 0;
  const auto squaredDistance = [point](Vec2 p) { return glm::dot(p - point, p - point); };
  size_t nearest = 0;
  float least = squaredDistance(_points[0]);
  for (size_t i = 1; i < _points.size(); ++i)
    if (const float distance = squaredDistance(_points[i]); distance < least) {
      nearest = i;
      least = distance;
    }
  return ShareAt(nearest);
}
}  // namespace game
