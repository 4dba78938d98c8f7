/*
 * Builds a convex hull with few corners for a mesh. HullOf measures the hull of some points: its
 * corners, planes, volume and centre. FitHull takes the exact hull once, then calls HullOf again
 * after each point it adds, uses the planes to find what still sticks out, and finally scales the
 * result to the exact volume.
 */
#include "Hull.h"

#include <LinearMath/btConvexHullComputer.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

using namespace engine;

namespace {
// Holds the points whose dot product with Normal is Distance. HullOf turns Normal outwards at its
// end.
struct Plane {
  Vec3 Normal;
  float Distance;
};
struct Solid {
  std::vector<Vec3> Points;
  std::vector<Plane> Planes;
  float Volume = 0;
  Vec3 Centre{0};
};

// The points must span a volume, because the centre is divided by it.
Solid HullOf(const std::vector<Vec3>& points) {
  btConvexHullComputer computer;
  computer.compute(&points[0].x, sizeof(Vec3), int(points.size()), 0, 0);
  Solid solid;
  for (int i = 0; i < computer.vertices.size(); ++i) {
    const btVector3& v = computer.vertices[i];
    solid.Points.emplace_back(v.x(), v.y(), v.z());
  }
  // The common tip of all tetrahedra. Faces that touch it add a volume of 0.
  const Vec3 inside = solid.Points[0];
  for (int i = 0; i < computer.faces.size(); ++i) {
    const btConvexHullComputer::Edge* const first = &computer.edges[computer.faces[i]];
    const Vec3 a = solid.Points[first->getSourceVertex()];
    Vec3 normal(0);
    // Cuts the face into a fan of triangles around `a`. The last edge leads back to `a` and adds
    // nothing, so a square counts as two triangles.
    for (const auto* edge = first->getNextEdgeOfFace(); edge != first; edge = edge->getNextEdgeOfFace()) {
      const Vec3 b = solid.Points[edge->getSourceVertex()], c = solid.Points[edge->getTargetVertex()];
      const Vec3 across = glm::cross(b - a, c - a);
      const float volume = std::abs(glm::dot(across, a - inside)) / 6;
      solid.Volume += volume;
      solid.Centre += volume * (a + b + c + inside) / 4.f;
      normal += across;
    }
    if (normal == Vec3(0)) continue;
    normal = glm::normalize(normal);
    solid.Planes.push_back({normal, glm::dot(normal, a)});
  }
  solid.Centre /= solid.Volume;
  for (Plane& plane : solid.Planes)
    if (glm::dot(plane.Normal, solid.Centre) > plane.Distance) plane = {-plane.Normal, -plane.Distance};
  return solid;
}
}  // namespace

float FitHull(Mesh& mesh) {
  std::vector<Vec3> corners;
  for (const Mesh::Vertex& vertex : mesh.Vertices) corners.push_back(vertex.Position);
  const Solid whole = HullOf(corners);

  // Begins with the outermost points, and then adds the one that lies farthest outside the hull so far.
  std::vector<Vec3> chosen;
  const auto farthest = [&](Vec3 direction) {
    return *std::max_element(whole.Points.begin(), whole.Points.end(),
                             [&](Vec3 a, Vec3 b) { return glm::dot(a, direction) < glm::dot(b, direction); });
  };
  // One corner can be outermost in several directions, but is taken once.
  for (const Vec3 d : {Vec3(1, 0, 0), Vec3(-1, 0, 0), Vec3(0, 1, 0), Vec3(0, -1, 0), Vec3(0, 0, 1), Vec3(0, 0, -1)})
    if (const Vec3 p = farthest(d); std::find(chosen.begin(), chosen.end(), p) == chosen.end()) chosen.push_back(p);
  Solid hull;
  while (true) {
    hull = HullOf(chosen);
    if (chosen.size() >= 32 || (chosen.size() >= 16 && hull.Volume > 0.85f * whole.Volume)) break;
    // A point has to lie more than 0.001 outside, or rounding could bring back a corner that was
    // already chosen.
    float most = 1e-3f;
    Vec3 next(0);
    for (const Plane& plane : hull.Planes)
      if (const Vec3 p = farthest(plane.Normal); glm::dot(p, plane.Normal) - plane.Distance > most) {
        most = glm::dot(p, plane.Normal) - plane.Distance;
        next = p;
      }
    // Nothing sticks out any more: a box ends here with its 8 corners.
    if (most <= 1e-3f) break;
    chosen.push_back(next);
  }
  // Few points cut the round sides off. Blown up to the full volume, the hull lies half inside and half outside.
  const float growth = std::cbrt(whole.Volume / hull.Volume);
  // At 85 percent of the volume, growth is the cube root of 1 / 0.85, about 1.056. Points are
  // appended, so mesh.Hull has to be empty before.
  for (const Vec3 point : hull.Points) mesh.Hull.push_back(hull.Centre + (point - hull.Centre) * growth);
  return whole.Volume;
}
