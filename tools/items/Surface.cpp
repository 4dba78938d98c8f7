#include "Surface.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/geometric.hpp>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>
#include <stdexcept>
#include <unordered_map>

using namespace engine;

namespace {
uint8_t ToByte(float value) {
  return uint8_t(std::lround(Clamp01(value) * 255));
}
}  // namespace

void Surface::SetPlace(const Mat4& place) {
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
  for (const Corner& corner : {p, q, r})
    _corners.push_back({corner.At,
                        corner.Normal,
                        {ToByte(_colour.r), ToByte(_colour.g), ToByte(_colour.b), ToByte(isFlat ? 0 : _shine)}});
}

void Surface::AddBand(const Row& from, const Row& to, bool isClosed) {
  for (size_t i = 0, n = from.size(); i < n - !isClosed; ++i) {
    const size_t next = (i + 1) % n;
    Add(from[i], from[next], to[next]);
    Add(from[i], to[next], to[i]);
  }
}

Mesh Surface::Finish() const {
  struct Hash {
    size_t operator()(const std::array<int, 10>& key) const {
      size_t hash = 0;
      for (int value : key) hash = hash * 1000003 + size_t(value);
      return hash;
    }
  };
  std::unordered_map<std::array<int, 10>, uint16_t, Hash> known;
  Mesh mesh;
  for (const Mesh::Vertex& corner : _corners) {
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
  }
  return mesh;
}
