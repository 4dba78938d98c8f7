#pragma once
#include "Outline.h"
#include "engine/drawing/Mesh.h"

// Collects the triangles of a thing. Every solid is built around its own origin and set into its place on the way in.
class Surface {
 public:
  struct Corner {
    engine::Vec3 At, Normal;
  };
  using Row = std::vector<Corner>;

  // Where what follows is put, and how it is painted. `Shine` is for round places; flat ones never shine.
  void SetPlace(const engine::Mat4& place);
  void SetPaint(engine::Vec3 colour, float shine);

  void Add(const Corner& a, const Corner& b, const Corner& c);
  // The band between two rows of as many corners.
  void AddBand(const Row& from, const Row& to, bool isClosed);

  // The mesh without its hull. Equal corners are shared.
  engine::Mesh Finish() const;

 private:
  engine::Mat4 _place{1};
  glm::mat3 _normals{1};
  engine::Vec3 _colour{1};
  float _shine = 0;
  std::vector<engine::Mesh::Vertex> _corners;
};
