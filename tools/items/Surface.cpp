/*
 * Gathers triangles solid by solid and turns them into one indexed mesh. Begin opens a solid and
 * sets its place, SetPaint sets the paint for what follows, and Add, also by way of AddBand,
 * stores each triangle with the solid begun last, so Begin has to come first. Finish leaves the
 * collected solids as they are: it simplifies each one by itself, drops the triangles that another
 * closed solid hides and merges equal corners across all of them.
 */
#include "Surface.h"

#include <meshoptimizer.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>
#include <glm/vector_relational.hpp>
#include <map>
#include <stdexcept>

using namespace engine;

namespace {
uint8_t ToByte(float value) {
  return uint8_t(std::lround(Clamp01(value) * 255));
}

// Corners with the same key become one.
using Key = std::array<int, 10>;
Key KeyOf(const Mesh::Vertex& corner, bool heedsColours = true) {
  Key key{};
  for (int i = 0; i < 3; ++i) {
    key[i] = int(std::lround(corner.Position[i] * 4096));
    key[3 + i] = int(std::lround(corner.Normal[i] * 64));
  }
  if (heedsColours) std::ranges::copy(corner.Colour, key.begin() + 6);
  return key;
}
}  // namespace

void Surface::Begin(const Mat4& place, bool isClosed) {
  _solids.push_back({isClosed, {}, {}});
  _place = place;
  // The inverse transpose keeps normals square to their faces even if the place stretches the axes
  // unequally.
  _normals = glm::transpose(glm::inverse(glm::mat3(place)));
}

void Surface::SetPaint(Vec3 colour, float shine) {
  _colour = colour;
  _shine = shine;
}

void Surface::Add(const Corner& a, const Corner& b, const Corner& c) {
  const auto place = [&](const Corner& corner) {
    return Corner{Vec3(_place * Vec4(corner.At, 1)), glm::normalize(_normals * corner.Normal)};
  };
  Corner p = place(a), q = place(b), r = place(c);
  const Vec3 across = glm::cross(r.At - p.At, q.At - p.At);
  // Bands that end in a point yield triangles without area, which have no outer side to be found
  // below.
  if (glm::length(across) < 1e-7f) return;
  // The normals decide the winding, so callers may pass the corners in either order. Solid::Hides
  // relies on this to find the outer side.
  if (glm::dot(across, p.Normal + q.Normal + r.Normal) < 0) std::swap(q, r);
  const bool isFlat = std::min(glm::dot(p.Normal, q.Normal), glm::dot(p.Normal, r.Normal)) > 0.9999f;
  const std::array colour{ToByte(_colour.r), ToByte(_colour.g), ToByte(_colour.b), ToByte(isFlat ? 0 : _shine)};
  Solid& solid = _solids.back();
  solid.Triangles.push_back({{{p.At, p.Normal, colour}, {q.At, q.Normal, colour}, {r.At, r.Normal, colour}}});
  for (const Corner& corner : {p, q, r}) solid.Box.Add(corner.At);
}

void Surface::AddBand(const Row& from, const Row& to, bool isClosed) {
  // An open row of 5 corners gives 4 quads, a closed one 5. Each becomes two triangles.
  for (size_t i = 0, n = from.size(); i < n - !isClosed; ++i) {
    const size_t next = (i + 1) % n;
    Add(from[i], from[next], to[next]);
    Add(from[i], to[next], to[i]);
  }
}

// Whether a ray from the point leaves the solid once more than it enters it.
bool Surface::Solid::Contains(Vec3 point) const {
  constexpr Vec3 ray(0.4721f, 0.6173f, 0.6293f);  // along no edge that anybody would draw
  // Each triangle that the ray crosses flips the answer, so an odd number of crossings means
  // inside. That holds only for a solid without gaps, which is why Hides asks for IsClosed first.
  bool isInside = false;
  for (const Triangle& triangle : Triangles) {
    const Vec3 a = triangle[0].Position, ab = triangle[1].Position - a, ac = triangle[2].Position - a;
    const Vec3 side = glm::cross(ray, ac);
    const float area = glm::dot(ab, side);
    if (std::abs(area) < 1e-9f) continue;
    const float u = glm::dot(point - a, side) / area;
    const Vec3 up = glm::cross(point - a, ab);
    const float v = glm::dot(ray, up) / area;
    // u and v tell whether the ray's line meets the triangle within its borders; the last term is
    // the distance along the ray, so that hits behind the point do not count.
    if (u >= 0 && v >= 0 && u + v <= 1 && glm::dot(ac, up) / area > 0) isInside = !isInside;
  }
  return isInside;
}

bool Surface::Solid::Hides(const Triangle& triangle) const {
  const Vec3 a = triangle[0].Position, b = triangle[1].Position, c = triangle[2].Position;
  // Tests points just outside the triangle, so that two faces in one plane do not hide each other.
  const Vec3 out = glm::normalize(glm::cross(c - a, b - a)) * 0.004f;
  const auto isIn = [&](Vec3 point) {
    const Vec3 p = point + out;
    return glm::all(glm::greaterThan(p, Box.Min)) && glm::all(glm::lessThan(p, Box.Max)) && Contains(p);
  };
  // Seven points stand for the whole triangle. If one of them is outside, the triangle is kept
  // uncut.
  return IsClosed && isIn(a) && isIn(b) && isIn(c) && isIn((a + b) / 2.f) && isIn((b + c) / 2.f) &&
         isIn((c + a) / 2.f) && isIn((a + b + c) / 3.f);
}

// The same solid with fewer triangles. Small and thin solids keep more of their shape.
std::vector<Surface::Triangle> Surface::Solid::Spared(float leeway, bool heedsColours) const {
  constexpr float mostOfThickness = 0.1f;
  const Vec3 size = Box.Size();
  // A plate that is 0.05 thick allows 0.005 at most, however much is asked for. A layer without
  // any thickness gets 0 and is returned as it is.
  leeway = std::min(leeway, mostOfThickness * std::min({size.x, size.y, size.z}));
  if (leeway <= 0 || Triangles.empty()) return Triangles;
  std::map<Key, unsigned> known;
  std::vector<Mesh::Vertex> corners;
  std::vector<unsigned> all;
  for (const Triangle& triangle : Triangles)
    for (const Mesh::Vertex& corner : triangle) {
      // Triangles have to share corners before they can be simplified; otherwise each would stand
      // alone, with no common edge to give up.
      const auto [place, isNew] = known.try_emplace(KeyOf(corner, heedsColours), unsigned(corners.size()));
      if (isNew) corners.push_back(corner);
      all.push_back(place->second);
    }
  const float* const places = &corners[0].Position.x;
  constexpr size_t stride = sizeof(Mesh::Vertex);
  const float unit = meshopt_simplifyScale(places, corners.size(), stride);
  std::vector<unsigned> left(all.size());
  // The library takes the error relative to the size of the mesh, hence the division. A target of
  // 0 indices leaves it to the error, not to a count, when to stop.
  left.resize(meshopt_simplify(left.data(), all.data(), all.size(), places, corners.size(), stride, 0, leeway / unit));
  std::vector<Triangle> spared;
  for (size_t i = 0; i < left.size(); i += 3)
    spared.push_back({corners[left[i]], corners[left[i + 1]], corners[left[i + 2]]});
  return spared;
}

Mesh Surface::Finish(float leeway) const {
  constexpr float rimLeeway = 3.5f;
  // Shared by all solids and by the rim, so that both index lists point into the same corners.
  std::map<Key, uint16_t> known;
  Mesh mesh;
  const auto add = [&](const Solid& solid, const std::vector<Triangle>& triangles, std::vector<uint16_t>& indices) {
    for (const Triangle& triangle : triangles) {
      if (std::ranges::any_of(_solids, [&](const Solid& other) { return &other != &solid && other.Hides(triangle); }))
        continue;
      for (const Mesh::Vertex& corner : triangle) {
        const auto [place, isNew] = known.try_emplace(KeyOf(corner), uint16_t(mesh.Vertices.size()));
        if (isNew) mesh.Vertices.push_back(corner);
        // Indices have 16 bits. As 65535 corners are the most, the index 0xFFFF is never used.
        if (mesh.Vertices.size() > 0xFFFF) throw std::runtime_error("too many corners");
        indices.push_back(place->second);
        mesh.Box.Add(corner.Position);
      }
    }
  };
  for (const Solid& solid : _solids) {
    add(solid, solid.Spared(leeway, true), mesh.Indices);
    // A leeway of 0.01 lets the rim stray by 0.035, if the solid is thick enough for Spared to
    // grant it. Borders between colours do not hold the rim back.
    if (leeway > 0 && solid.IsClosed) add(solid, solid.Spared(rimLeeway * leeway, false), mesh.Rim);
  }
  return mesh;
}
