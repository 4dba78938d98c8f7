#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// The surface of a thing, which is drawn, and its convex hull, which falls and is touched. Corners at the same place
// have the same normal, whatever their colours, so that a surface blown up along its normals (an outline) never tears.
struct Mesh {
  struct Vertex {
    Vec3 Position;
    Vec3 Normal;
    // Red, green, blue, and how much the surface shines.
    std::array<uint8_t, 4> Colour;
  };

  std::vector<Vertex> Vertices;
  // Three for each triangle, counter-clockwise as seen from outside.
  std::vector<uint16_t> Indices;
  // The triangles for the outline and the shadow, which need far fewer. If empty, both use `Indices`.
  std::vector<uint16_t> Rim;
  std::vector<Vec3> Hull;
  Bounds Box;

  // Save gives the content of a mesh file, and Load reads it; none, with a log line, if it is cut or broken.
  std::string Save() const;
  [[nodiscard]] static std::optional<Mesh> Load(std::string_view content);
  // For Resources: the mesh file at this path.
  static std::shared_ptr<Mesh> Read(const std::string& path);
};
}  // namespace engine
