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

// What the solids below are painted with where an outline names no colour.
struct Paint {
  engine::Vec3 Colour{1};
  engine::Vec3 Face{1};  // the two flat sides of what is cut out
  float Shine = 1;       // of round places
};

// Turns a profile around the y axis. With several colours, the shape is painted in as many sectors.
void Turn(Surface&, const Outline& profile, const std::vector<engine::Vec3>& sectors, const Paint&, int sides);

struct Cut {
  float Depth = 0.2f;   // from front to back
  float Round = 0.04f;  // radius of the edges
  float Dome = 0;       // how far both sides bulge in the middle; takes the place of round edges
  float Tolerance = 0.01f;
};
// Cuts a shape out of a board that stands upright before the viewer.
void CutOut(Surface&, const Outline& outline, const Cut&, const Paint&);
// Only a thin painted layer, seen from the front.
void Stick(Surface&, const Outline& outline, const Paint&);

struct Bead {
  engine::Vec3 At;
  float Radius;
  engine::Vec3 Colour;  // up to the next one
};
// A tube that passes through the beads, its ends round.
void Thread(Surface&, const std::vector<Bead>& beads, bool isClosed, const Paint&, float tolerance);

// How many sides make a circle look round.
int SidesFor(float radius, float tolerance);
