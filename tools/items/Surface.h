#pragma once
#include <array>
#include <vector>

#include "Outline.h"
#include "engine/drawing/Mesh.h"

// Collects the triangles of a thing. Every solid is built around its own origin and set into its place on the way in.
class Surface {
 public:
  struct Corner {
    engine::Vec3 At, Normal;
  };
  using Row = std::vector<Corner>;

  // Begins a solid in this place. A solid that is not closed, such as a painted layer, hides nothing.
  void Begin(const engine::Mat4& place, bool isClosed = true);
  // Only round places shine, flat ones never do.
  void SetPaint(engine::Vec3 colour, float shine);

  void Add(const Corner& a, const Corner& b, const Corner& c);
  // Adds the band between two rows with the same number of corners.
  void AddBand(const Row& from, const Row& to, bool isClosed);

  // Returns the mesh, without its hull. Equal corners are shared, and triangles inside other solids are left out. With
  // a leeway the mesh is simplified as long as no place moves farther than that, and its rim much more.
  engine::Mesh Finish(float leeway = 0) const;

 private:
  using Triangle = std::array<engine::Mesh::Vertex, 3>;
  struct Solid {
    bool IsClosed;
    std::vector<Triangle> Triangles;
    engine::Bounds Box;

    bool Contains(engine::Vec3 point) const;
    bool Hides(const Triangle& triangle) const;
    std::vector<Triangle> Spared(float leeway, bool heedsColours) const;
  };
  engine::Mat4 _place{1};
  glm::mat3 _normals{1};
  engine::Vec3 _colour{1};
  float _shine = 0;
  std::vector<Solid> _solids;
};
