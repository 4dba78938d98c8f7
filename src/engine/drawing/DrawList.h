#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/Math.h"

namespace engine {
class Material;
struct Mesh;
class Texture;

// A corner of something flat.
struct FlatCorner {
  Vec3 Position;  // in the renderer's own units
  Vec2 Texture;   // 0 to 1 from the upper left corner of the texture
  Vec2 Across;    // 0 to 1 from the lower left corner of the whole thing, for gradients and fillings
  std::array<uint8_t, 4> Colour;
};

// The two triangles of a rectangle whose four corners follow one another around it.
constexpr uint16_t QuadIndices[] = {0, 1, 2, 0, 2, 3};
// The indices for many such rectangles, which have this many corners together.
constexpr size_t MostCorners = 65536;
std::span<const uint16_t> IndicesOfQuads(size_t corners);

// Takes what a renderer draws. The place in the world, the order and the material's values come from the renderer.
class DrawList {
 public:
  // Adds triangles, three indices each, seen from both sides. Without a `material`, the renderer's own is used.
  virtual void Add(std::span<const FlatCorner> corners, std::span<const uint16_t> indices,
                   const std::shared_ptr<Texture>& texture, const std::shared_ptr<Material>& material = {}) = 0;
  // A solid thing, drawn by depth before all that is flat.
  virtual void Add(const std::shared_ptr<Mesh>& mesh, bool castsShadow) = 0;

 protected:
  ~DrawList() = default;
};
}  // namespace engine
