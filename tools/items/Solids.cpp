/*
 * Builds the triangles of simple solids from outlines and beads and hands them to a Surface:
 * bodies turned around an axis, shapes cut from a board, flat stickers and tubes. The solid
 * builders compute rows of corners with their normals, set the paint and join neighbouring rows
 * into bands, while flat faces are cut into triangles. Surface::Begin has to be called before,
 * because the builders add to the solid begun last. They need not care about the winding of
 * triangles or about bands that shrink to a point, since Surface::Add turns the former and drops
 * the latter.
 */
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

// Rounds the chords of a full circle up to an even number, so 7 becomes 8 and 8 stays 8, and then
// keeps it between 6 and 32.
int SidesFor(float radius, float tolerance) {
  return std::clamp(2 * ((CountChords(2 * Pi * radius, 2 * Pi, tolerance) + 1) / 2), 6, 32);
}

void Turn(Surface& surface, const Outline& profile, const std::vector<Vec3>& sectors, const Paint& paint, int sides) {
  const auto ring = [&](const Outline::Point& point) {
    Surface::Row row;
    for (int i = 0; i <= sides; ++i) {
      // A ring has one corner more than it has sides: the last lies on the first, which is why its
      // bands are not closed. Angle 0 points to the front, along -z.
      const float angle = 2 * Pi * float(i) / float(sides), s = std::sin(angle), c = std::cos(angle);
      row.push_back(
          {{point.At.x * s, point.At.y, -point.At.x * c}, {point.Normal.x * s, point.Normal.y, -point.Normal.x * c}});
    }
    return row;
  };
  const size_t n = profile.Points.size(), count = std::max<size_t>(1, sectors.size());
  // A closed profile also joins its last point to the first; an open one stops one band earlier.
  for (size_t i = 0; i < n - !profile.IsClosed; ++i) {
    const Outline::Point& point = profile.Points[i];
    const Surface::Row from = ring(point), to = ring(profile.Points[(i + 1) % n]);
    for (size_t k = 0; k < count; ++k) {
      // A colour at the point where the band begins beats the sectors, and these beat the plain
      // paint.
      const Vec3 colour = point.Colour ? *point.Colour : sectors.empty() ? paint.Colour : sectors[k];
      surface.SetPaint(point.IsEdge ? OnEdge(colour) : colour, point.IsEdge ? 0 : paint.Shine);
      // Shares out whole sides: 8 sides in 3 sectors are cut at 0, 2, 5 and 8. The corner at a cut
      // belongs to both neighbours, hence the + 1 below; without it a gap would open.
      const size_t first = sides * k / count, last = sides * (k + 1) / count;
      surface.AddBand({from.begin() + first, from.begin() + last + 1}, {to.begin() + first, to.begin() + last + 1},
                      false);
    }
  }
}

namespace {
// Cuts a polygon into triangles by ear clipping.
std::vector<std::array<size_t, 3>> Triangulate(const std::vector<Vec2>& points) {
  // Indices of the corners not yet cut off. They refer to the points as given, so the triangles
  // also fit other rows of the same order.
  std::vector<size_t> rest;
  float area = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 next = points[(i + 1) % points.size()];
    area += Cross(points[i], next);
    // The points of a rounded corner may all lie in one place.
    if (glm::distance(points[i], next) > 1e-4f) rest.push_back(i);
  }
  // The sum is twice the signed area and negative for a clockwise outline. Reversing makes turn()
  // positive where a corner bulges outward, on which isEar relies.
  if (area < 0) std::reverse(rest.begin(), rest.end());
  const auto turn = [&](size_t a, size_t b, size_t c) { return Cross(points[b] - points[a], points[c] - points[b]); };
  const auto isEar = [&](size_t a, size_t b, size_t c) {
    return turn(a, b, c) > 0 && std::none_of(rest.begin(), rest.end(), [&](size_t p) {
      return p != a && p != b && p != c && turn(a, b, p) > 0 && turn(b, c, p) > 0 && turn(c, a, p) > 0;
    });
  };
  std::vector<std::array<size_t, 3>> triangles;
  while (rest.size() > 2) {
    // The ear with the shortest cut comes first, since slivers would be drawn badly. If rounding errors leave no ear,
    // the flattest corner is cut off.
    const size_t n = rest.size();
    std::pair<bool, float> best{true, 1e30f};
    size_t chosen = 0;
    for (size_t i = 0; i < n; ++i) {
      const size_t a = rest[(i + n - 1) % n], b = rest[i], c = rest[(i + 1) % n];
      const bool isFold = !isEar(a, b, c);
      // False is less than true, so a real ear beats any fold. Among ears the length of the cut
      // decides, among folds how little they turn.
      const std::pair badness{isFold, isFold ? std::abs(turn(a, b, c)) : glm::distance(points[a], points[c])};
      if (badness < best) best = badness, chosen = i;
    }
    triangles.push_back({rest[(chosen + n - 1) % n], rest[chosen], rest[(chosen + 1) % n]});
    // Each round takes away one corner, so the loop ends even if no real ear is found.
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
  // An edge too small to look round gets a single slanted step, which is painted with the edge
  // light instead.
  const bool isNarrow = cut.Dome <= 0 && round < NarrowEdge * cut.Tolerance;
  const int steps = cut.Dome > 0 ? 4 : isNarrow ? 1 : CountChords(Pi / 2 * round, Pi / 2, cut.Tolerance);
  // Step 0 is the rim of the wall, the last step the border of the flat face or the top of the
  // dome. With a depth of 0.2 and a round of 0.04, the front goes from z = -0.06 to -0.1 while the
  // outline moves inward by 0.04.
  const auto row = [&](int step, float side) {
    const float angle = Pi / 2 * float(step) / float(steps), s = std::sin(angle), c = std::cos(angle);
    Surface::Row row;
    for (const Outline::Point& point : outline.Points) {
      const Vec2 at = point.At * (side > 0 ? cut.Taper : 1);
      if (cut.Dome > 0) {
        // A dome's section is a quarter of an ellipse, so its normal weighs each axis with the
        // radius of the other. The lower limit keeps a z part in the normal where the outline runs
        // close to the centre.
        const float reach = std::max(0.1f, glm::dot(at - centre, point.Normal));
        row.push_back({{centre + (at - centre) * c, side * (cut.Depth / 2 + cut.Dome * s)},
                       glm::normalize(Vec3(point.Normal * c * cut.Dome, side * s * reach))});
      } else {
        // With a taper below 1 the wall leans inward towards the back. The z part of its normal is
        // how far it moves in, divided by the depth.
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
    // The last row of a dome lies in a single point, so no face is left to fill.
    if (cut.Dome > 0) continue;
    const Surface::Row rim = row(steps, side);
    // Both rims list their corners in the same order, so the triangles found for the front serve
    // the back too.
    if (face.empty()) {
      std::vector<Vec2> points;
      for (const Surface::Corner& corner : rim) points.emplace_back(corner.At);
      face = Triangulate(points);
    }
    // The bands may have left the colour of a point or an edge behind.
    surface.SetPaint(paint.Colour, 0);
    for (const auto& [a, b, c] : face) surface.Add(rim[a], rim[b], rim[c]);
  }
}

void Stick(Surface& surface, const Outline& outline, const Paint& paint) {
  std::vector<Vec2> points;
  for (const auto& point : outline.Points) points.push_back(point.At);
  // The layer lies at z = 0 and faces -z; the place given to Surface::Begin decides where it sits
  // on a thing.
  const auto corner = [&](size_t i) { return Surface::Corner{{points[i], 0}, {0, 0, -1}}; };
  surface.SetPaint(paint.Colour, 0);
  for (const auto& [a, b, c] : Triangulate(points)) surface.Add(corner(a), corner(b), corner(c));
}

namespace {
// Puts beads between the given ones where the way bends: a line in four dimensions, the radius being the fourth.
std::vector<Bead> Smooth(const std::vector<Bead>& beads, bool isClosed, float tolerance) {
  const int count = int(beads.size());
  const auto bead = [&](int i) { return Vec4(beads[size_t(i)].At, beads[size_t(i)].Radius); };
  // Each stretch of the curve needs a neighbour on either side. A closed way wraps around, an open
  // one is prolonged in a straight line.
  const auto around = [&](int i) {
    if (isClosed) return bead((i + count) % count);
    if (i < 0) return 2.f * bead(0) - bead(1);
    if (i >= count) return 2.f * bead(count - 1) - bead(count - 2);
    return bead(i);
  };
  std::vector<Bead> way;
  for (int i = 0; i < count - !isClosed; ++i) {
    const Vec4 p0 = around(i - 1), p1 = around(i), p2 = around(i + 1), p3 = around(i + 2);
    const Vec3 before(p1 - p0), here(p2 - p1), after(p3 - p2);
    const float bend = glm::radians(AngleBetween(before, here) + AngleBetween(here, after)) / 2;
    const int steps = CountChords(glm::length(here), bend, tolerance);
    for (int k = 0; k < steps; ++k) {
      const float t = float(k) / float(steps);
      // A Catmull-Rom spline: it is p1 at t = 0 and reaches p2 at t = 1, so the way passes through
      // the given beads.
      const Vec4 at = 0.5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * t * t +
                              (3.f * p1 - p0 - 3.f * p2 + p3) * t * t * t);
      // The curve can swing beyond the given radii: 0.5, 0.01, 0.01 and 0.5 would give about -0.05
      // in the middle, and a negative radius would turn the tube inside out.
      way.push_back({Vec3(at), std::max(at.w, 0.001f), beads[size_t(i)].Colour});
    }
  }
  if (!isClosed) way.push_back(beads.back());
  return way;
}
}  // namespace

void Thread(Surface& surface, const std::vector<Bead>& beads, bool isClosed, const Paint& paint, float tolerance) {
  const std::vector<Bead> way = Smooth(beads, isClosed, tolerance);
  const size_t n = way.size();
  float thickest = 0;
  for (const Bead& bead : way) thickest = std::max(thickest, bead.Radius);
  const int sides = SidesFor(thickest, tolerance), capSteps = thickest > 0.06f ? 3 : 2;

  // One ring of corners after the other, in a frame that is carried along without twisting. A lean of 90 degrees is the
  // tip of a round end.
  std::vector<Surface::Row> rows;
  std::vector<Vec3> colours;
  Vec3 side(0);
  // Adds one ring around bead i. `side` is carried from call to call, so the rings have to be
  // added in their order along the way.
  const auto add = [&](size_t i, float lean) {
    const Vec3 before = way[isClosed ? (i + n - 1) % n : i - (i > 0)].At;
    const Vec3 after = way[isClosed ? (i + 1) % n : i + (i + 1 < n)].At;
    const Vec3 along = glm::normalize(after - before);
    if (side == Vec3(0)) side = std::abs(along.z) < 0.9f ? Vec3(0, 0, -1) : Vec3(0, 1, 0);
    // Taking away the part that points along the way keeps the former side square to the new
    // direction. The start above avoids an axis nearly parallel to the way, of which little would
    // be left here.
    side = glm::normalize(side - along * glm::dot(side, along));
    const Vec3 up = glm::cross(along, side);
    const float s = std::sin(glm::radians(lean)), c = std::cos(glm::radians(lean));
    Surface::Row row;
    for (int k = 0; k < sides; ++k) {
      const float angle = 2 * Pi * float(k) / float(sides);
      const Vec3 normal = (side * std::cos(angle) + up * std::sin(angle)) * c + along * s;
      row.push_back({way[i].At + normal * way[i].Radius, normal});
    }
    rows.push_back(std::move(row));
    colours.push_back(way[i].Colour);
  };
  // Three steps lean by -90, -60 and -30 degrees. As each corner lies one radius away from the
  // bead along its normal, these rings form half a ball.
  if (!isClosed)
    for (int k = capSteps; k > 0; --k) add(0, -90.f * float(k) / float(capSteps));
  for (size_t i = 0; i < n; ++i) add(i, 0);
  if (!isClosed)
    for (int k = 1; k <= capSteps; ++k) add(n - 1, 90.f * float(k) / float(capSteps));
  // A closed tube has one band more, from the last ring back to the first.
  for (size_t i = 0; i + 1 < rows.size() + isClosed; ++i) {
    surface.SetPaint(colours[i], paint.Shine);
    surface.AddBand(rows[i], rows[(i + 1) % rows.size()], true);
  }
}
