#pragma once
#include <memory>
#include <unordered_map>

#include "engine/core/Math.h"

namespace engine {
struct Mesh;

// The meshes in the memory of the graphics card; they come and go like textures. One call draws a mesh at many places.
class CardMeshes {
 public:
  // The upper three rows of a place's matrix.
  struct Place {
    Vec4 Rows[3];
  };
  CardMeshes();
  ~CardMeshes();
  CardMeshes(const CardMeshes&) = delete;

  void SetPlaces(const Place* places, size_t count);
  enum class Part { All, Rim };
  // Draws the mesh at `count` of the places, from `firstPlace` on. Vertex shaders find Position, Normal, Colour and the
  // three rows at locations 0 to 5.
  void Draw(const std::shared_ptr<Mesh>& mesh, Part part, size_t firstPlace, size_t count);
  void ForgetUnused();

 private:
  struct Entry {
    std::weak_ptr<Mesh> Source;
    unsigned Corners = 0, Indices = 0, Layout = 0;
  };
  static void Upload(const Mesh& mesh, Entry& entry);
  static void Delete(const Entry& entry);
  std::unordered_map<const Mesh*, Entry> _all;
  unsigned _places = 0;
};
}  // namespace engine
