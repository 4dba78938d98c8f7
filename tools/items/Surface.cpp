#include "Surface.h"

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
}  // namespace

void Surface::Begin(const Mat4& place, bool isClosed) {
  _solids.push_back({isClosed, {}, {}});
  _place = place;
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
  if (glm::length(across) < 1e-7f) return;
  if (glm::dot(across, p.Normal + q.Normal + r.Normal) < 0) std::swap(q, r);
  const bool isFlat = std::min(glm::dot(p.Normal, q.Normal), glm::dot(p.Normal, r.Normal)) > 0.9999f;
  const std::array colour{ToByte(_colour.r), ToByte(_colour.g), ToByte(_colour.b), ToByte(isFlat ? 0 : _shine)};
  Solid& solid = _solids.back();
  solid.Triangles.push_back({{{p.At, p.Normal, colour}, {q.At, q.Normal, colour}, {r.At, r.Normal, colour}}});
  for (const Corner& corner : {p, q, r}) solid.Box.Add(corner.At);
}

void Surface::AddBand(const Row& from, const Row& to, bool isClosed) {
  for (size_t i = 0, n = from.size(); i < n - !isClosed; ++i) {
    const size_t next = (i + 1) % n;
    Add(from[i], from[next], to[next]);
    Add(from[i], to[next], to[i]);
  }
}

// Whether a ray from the point leaves the solid once more than it enters it.
bool Surface::Solid::Contains(Vec3 point) const {
  constexpr Vec3 ray(0.4721f, 0.6173f, 0.6293f);  // along no edge that anybody would draw
  bool isInside = false;
  for (const Triangle& triangle : Triangles) {
    const Vec3 a = triangle[0].Position, ab = triangle[1].Position - a, ac = triangle[2].Position - a;
    const Vec3 side = glm::cross(ray, ac);
    const float area = glm::dot(ab, side);
    if (std::abs(area) < 1e-9f) continue;
    const float u = glm::dot(point - a, side) / area;
    const Vec3 up = glm::cross(point - a, ab);
    const float v = glm::dot(ray, up) / area;
    if (u >= 0 && v >= 0 && u + v <= 1 && glm::dot(ac, up) / area > 0) isInside = !isInside;
  }
  return isInside;
}

bool Surface::Solid::Hides(const Triangle& triangle) const {
  const Vec3 a = triangle[0].Position, b = triangle[1].Position, c = triangle[2].Position;
  // Seen from just outside, so that of two faces in one plane both stay.
  const Vec3 out = glm::normalize(glm::cross(c - a, b - a)) * 0.004f;
  const auto isIn = [&](Vec3 point) {
    const Vec3 p = point + out;
    return glm::all(glm::greaterThan(p, Box.Min)) && glm::all(glm::lessThan(p, Box.Max)) && Contains(p);
  };
  return IsClosed && isIn(a) && isIn(b) && isIn(c) && isIn((a + b) / 2.f) && isIn((b + c) / 2.f) &&
         isIn((c + a) / 2.f) && isIn((a + b + c) / 3.f);
}

Mesh Surface::Finish() const {
  std::map<std::array<int, 10>, uint16_t> known;
  Mesh mesh;
  const auto add = [&](const Mesh::Vertex& corner) {
    std::array<int, 10> key;
    for (int i = 0; i < 3; ++i) {
      key[i] = int(std::lround(corner.Position[i] * 4096));
      key[3 + i] = int(std::lround(corner.Normal[i] * 64));
    }
    std::copy(corner.Colour.begin(), corner.Colour.end(), key.begin() + 6);
    const auto [place, isNew] = known.try_emplace(key, uint16_t(mesh.Vertices.size()));
    if (isNew) mesh.Vertices.push_back(corner);
    if (mesh.Vertices.size() > 0xFFFF) throw std::runtime_error("too many corners");
    mesh.Indices.push_back(place->second);
    mesh.Box.Add(corner.Position);
  };
  for (const Solid& solid : _solids)
    for (const Triangle& triangle : solid.Triangles)
      if (std::none_of(_solids.begin(), _solids.end(),
                       [&](const Solid& other) { return &other != &solid && other.Hides(triangle); }))
        std::for_each(triangle.begin(), triangle.end(), add);
  return mesh;
}
