#pragma once
#include <vector>

#include "engine/drawing/Mesh.h"

// How a thing looks from one side: turned so, this is its outline, in the mesh's units.
struct BakedSilhouette {
  engine::Quat Rotation{1, 0, 0, 0};
  std::vector<engine::Vec2> Path;
  float Area = 0;
};

// Things of rescue levels lie on a flat board. This looks at one from all around and keeps its front and the sides from
// which it is largest, each with few corners.
std::vector<BakedSilhouette> BakeSilhouettes(const engine::Mesh& mesh);
// So many turns spread evenly over the sphere; the first one is none.
std::vector<engine::Quat> GenerateOrientations(int count);
// Empty where nothing is to be seen.
std::vector<engine::Vec2> TraceSilhouette(const engine::Mesh& mesh, const engine::Quat& turn);
// The pixels along the edge of the first area in a square mask, row by row from below.
std::vector<engine::Vec2> TraceBoundary(const std::vector<char>& mask, int width);

// The scale at which a thing is as large as all others on the board, and a finger meets it.
float RescueScale(const std::vector<BakedSilhouette>& silhouettes);
