#include "Solids.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

using namespace engine;

namespace {
// The light that catches an edge is painted on, so that it is seen from every side.
constexpr Vec3 EdgeLight{1.0f, 0.96f, 0.86f};
constexpr float EdgeStrength = 0.38f;
Vec3 OnEdge(Vec3 colour) {
  return Lerp(colour, EdgeLight, EdgeStrength);
}
}  // namespace

int SidesFor(float radius, float tolerance) {
  return std::clamp(2 * ((CountChords(2 * Pi * radius, 2 * Pi, tolerance) + 1) / 2), 6, 32);
}

void Turn(Surface& surface, const Outline& profile, const std::vector<Vec3>& sectors, const Paint& paint, int sides) {
  const auto ring = [&](const Outline::Point& point) {
    Surface::Row row;
    for (int i = 0; i <= sides; ++i) {
      const float angle = 2 * Pi * float(i) / float(sides), s = std::sin(angle), c = std::cos(angle);
      row.push_back(
          {{point.At.x * s, point.At.y, -point.At.x * c}, {point.Normal.x * s, point.Normal.y, -point.Normal.x * c}});
    }
    return row;
  };
  const size_t n = profile.Points.size(), count = std::max<size_t>(1, sectors.size());
  for (size_t i = 0; i < n - !profile.IsClosed; ++i) {
    const Outline::Point& point = profile.Points[i];
    const Surface::Row from = ring(point), to = ring(profile.Points[(i + 1) % n]);
    for (size_t k = 0; k < count; ++k) {
      const Vec3 colour = point.Colour ? *point.Colour : sectors.empty() ? paint.Colour : sectors[k];
      surface.SetPaint(point.IsEdge ? OnEdge(colour) : colour, point.IsEdge ? 0 : paint.Shine);
      const size_t first = sides * k / count, last = sides * (k + 1) / count;
      surface.AddBand({from.begin() + first, from.begin() + last + 1}, {to.begin() + first, to.begin() + last + 1},
                      false);
    }
  }
}

namespace {
float Cross(Vec2 a, Vec2 b) {
  return a.x * b.y - a.y * b.x;
}

// Cuts one ear after the other off a polygon.
std::vector<std::array<size_t, 3>> Triangulate(const std::vector<Vec2>& points) {
  std::vector<size_t> rest;
  float area = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 next = points[(i + 1) % points.size()];
    area += Cross(points[i], next);
    // The points of a rounded corner may have met in one.
    if (glm::distance(points[i], next) > 1e-4f) rest.push_back(i);
  }
  if (area < 0) std::reverse(rest.begin(), rest.end());
  const auto turn = [&](size_t a, size_t b, size_t c) { return Cross(points[b] - points[a], points[c] - points[b]); };
  const auto isEar = [&](size_t a, size_t b, size_t c) {
    return turn(a, b, c) > 0 && std::none_of(rest.begin(), rest.end(), [&](size_t p) {
             return p != a && p != b && p != c && turn(a, b, p) > 0 && turn(b, c, p) > 0 && turn(c, a, p) > 0;
           });
  };
  std::vector<std::array<size_t, 3>> triangles;
  while (rest.size() > 2) {
    // The plumpest ear first, since slivers would be drawn badly; where rounding errors leave none, the least fold.
    const size_t n = rest.size();
    std::pair<bool, float> best{true, 1e30f};
    size_t chosen = 0;
    for (size_t i = 0; i < n; ++i) {
      const size_t a = rest[(i + n - 1) % n], b = rest[i], c = rest[(i + 1) % n];
      const bool isFold = !isEar(a, b, c);
      const std::pair badness{isFold, isFold ? std::abs(turn(a, b, c)) : glm::distance(points[a], points[c])};
      if (badness < best) best = badness, chosen = i;
    }
    triangles.push_back({rest[(chosen + n - 1) % n], rest[chosen], rest[(chosen + 1) % n]});
    rest.erase(rest.begin() + ptrdiff_t(chosen));
  }
  return triangles;
}
}  // namespace

void CutOut(Surface& surface, const Outline& outline, const Cut& cut, const Paint& paint) {
  const size_t n = outline.Points.size();
  Vec2 centre(0);
  for (const auto& point : outline.Points) centre += point.At / float(n);

  // Rows from the rim to the middle of the front (side -1) or back (1).
  const float round = std::min(cut.Round, cut.Depth / 2);
  const bool isNarrow = cut.Dome <= 0 && round < NarrowEdge * cut.Tolerance;
  const int steps = cut.Dome > 0 ? 4 : isNarrow ? 1 : CountChords(Pi / 2 * round, Pi / 2, cut.Tolerance);
  const auto row = [&](int step, float side) {
    const float angle = Pi / 2 * float(step) / float(steps), s = std::sin(angle), c = std::cos(angle);
    Surface::Row row;
    for (const Outline::Point& point : outline.Points) {
      const Vec2 at = point.At * (side > 0 ? cut.Taper : 1);
      if (cut.Dome > 0) {
        const float reach = std::max(0.1f, glm::dot(at - centre, point.Normal));
        row.push_back({{centre + (at - centre) * c, side * (cut.Depth / 2 + cut.Dome * s)},
                       glm::normalize(Vec3(point.Normal * c * cut.Dome, side * s * reach))});
      } else {
        const Vec3 wall(point.Normal, (1 - cut.Taper) * glm::dot(point.At, point.Normal) / cut.Depth);
        row.push_back({{at - point.Normal * round * (1 - c), side * (cut.Depth / 2 - round * (1 - s))},
                       glm::normalize(glm::normalize(wall) * c + Vec3(0, 0, side * s))});
      }
    }
    return row;
  };
  const auto band = [&](const Surface::Row& from, const Surface::Row& to, bool isEdge) {
    for (size_t i = 0; i < n; ++i) {
      const size_t next = (i + 1) % n;
      const Vec3 colour = outline.Points[i].Colour ? *outline.Points[i].Colour : paint.Colour;
      const bool isLight = isEdge || outline.Points[i].IsEdge;
      surface.SetPaint(isLight ? OnEdge(colour) : colour, isLight ? 0 : paint.Shine);
      surface.AddBand({from[i], from[next]}, {to[i], to[next]}, false);
    }
  };
  band(row(0, -1), row(0, 1), false);
  std::vector<std::array<size_t, 3>> face;
  for (const float side : {-1.f, 1.f}) {
    for (int k = 0; k < steps; ++k) band(row(k, side), row(k + 1, side), isNarrow);
    if (cut.Dome > 0) continue;
    const Surface::Row rim = row(steps, side);
    if (face.empty()) {
      std::vector<Vec2> points;
      for (const Surface::Corner& corner : rim) points.emplace_back(corner.At);
      face = Triangulate(points);
    }
    surface.SetPaint(paint.Face, 0);
    for (const auto& [a, b, c] : face) surface.Add(rim[a], rim[b], rim[c]);
  }
}

void Stick(Surface& surface, const Outline& outline, const Paint& paint) {
  std::vector<Vec2> points;
  for (const auto& point : outline.Points) points.push_back(point.At);
  const auto corner = [&](size_t i) { return Surface::Corner{{points[i], 0}, {0, 0, -1}}; };
  surface.SetPaint(paint.Colour, 0);
  for (const auto& [a, b, c] : Triangulate(points)) surface.Add(corner(a), corner(b), corner(c));
}

void Thread(Surface& surface, const std::vector<Bead>& beads, bool isClosed, const Paint& paint, float tolerance) {
  // Smooth the way first: a line through the beads in four dimensions, the radius being the fourth.
  const int count = int(beads.size());
  const auto bead = [&](int i) {
    if (isClosed) return Vec4(beads[(i + count) % count].At, beads[(i + count) % count].Radius);
    if (i < 0) return 2.f * Vec4(beads[0].At, beads[0].Radius) - Vec4(beads[1].At, beads[1].Radius);
    if (i >= count)
      return 2.f * Vec4(beads[count - 1].At, beads[count - 1].Radius) -
             Vec4(beads[count - 2].At, beads[count - 2].Radius);
    return Vec4(beads[i].At, beads[i].Radius);
  };
  std::vector<Bead> way;
  float thickest = 0;
  for (int i = 0; i < count - !isClosed; ++i) {
    const Vec4 p0 = bead(i - 1), p1 = bead(i), p2 = bead(i + 1), p3 = bead(i + 2);
    const float bend =
        glm::radians(AngleBetween(Vec3(p1 - p0), Vec3(p2 - p1)) + AngleBetween(Vec3(p2 - p1), Vec3(p3 - p2))) / 2;
    const int steps = CountChords(glm::distance(Vec3(p1), Vec3(p2)), bend, tolerance);
    for (int k = 0; k < steps; ++k) {
      const float t = float(k) / steps;
      const Vec4 at = 0.5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * t * t +
                              (3.f * p1 - p0 - 3.f * p2 + p3) * t * t * t);
      way.push_back({Vec3(at), std::max(at.w, 0.001f), beads[i].Colour});
    }
  }
  if (!isClosed) way.push_back(beads.back());
  for (const Bead& b : way) thickest = std::max(thickest, b.Radius);

  // A frame carried along without twisting, then one ring of corners after the other.
  const int sides = SidesFor(thickest, tolerance), n = int(way.size());
  std::vector<Surface::Row> rows;
  std::vector<Vec3> colours;
  Vec3 side(0);
  const auto add = [&](Vec3 at, Vec3 along, float radius, float slope, Vec3 colour) {
    if (side == Vec3(0)) side = std::abs(along.z) < 0.9f ? Vec3(0, 0, -1) : Vec3(0, 1, 0);
    side = glm::normalize(side - along * glm::dot(side, along));
    const Vec3 up = glm::cross(along, side);
    Surface::Row row;
    for (int i = 0; i < sides; ++i) {
      const float angle = 2 * Pi * i / sides;
      const Vec3 out = side * std::cos(angle) + up * std::sin(angle);
      row.push_back({at + out * radius, glm::normalize(out * std::cos(slope) + along * std::sin(slope))});
    }
    rows.push_back(std::move(row));
    colours.push_back(colour);
  };
  const auto direction = [&](int i) {
    const int before = isClosed ? (i + n - 1) % n : std::max(i - 1, 0),
              after = isClosed ? (i + 1) % n : std::min(i + 1, n - 1);
    return glm::normalize(way[after].At - way[before].At);
  };
  const int capSteps = thickest > 0.06f ? 3 : 2;
  const auto cap = [&](int i, float sign) {
    const Vec3 along = direction(i);
    for (int k = 0; k < capSteps; ++k) {
      const float angle = Pi / 2 * (sign < 0 ? 1 - float(k) / capSteps : float(k + 1) / capSteps);
      add(way[i].At + along * (sign * way[i].Radius * std::sin(angle)), along, way[i].Radius * std::cos(angle),
          sign * angle, way[i].Colour);
    }
  };
  if (!isClosed) cap(0, -1);
  for (int i = 0; i < n; ++i) add(way[i].At, direction(i), way[i].Radius, 0, way[i].Colour);
  if (!isClosed) cap(n - 1, 1);
  for (size_t i = 0; i + 1 < rows.size() + isClosed; ++i) {
    surface.SetPaint(colours[i], paint.Shine);
    surface.AddBand(rows[i], rows[(i + 1) % rows.size()], true);
  }
}
