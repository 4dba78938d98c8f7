#pragma once
#include <vector>

#include "engine/drawing/Mesh.h"

// How a thing looks from one side: its outline after this rotation, in the mesh's units.
struct BakedSilhouette {
  engine::Quat Rotation{1, 0, 0, 0};
  std::vector<engine::Vec2> Path;
  float Area = 0;
};

// Things of rescue levels lie on a flat board. This looks at one from all around and keeps its front and the sides from
// which it is largest, each with few corners.
std::vector<BakedSilhouette> BakeSilhouettes(const engine::Mesh& mesh);
// Rotations that are spread evenly over the sphere. The first one turns nothing.
std::vector<engine::Quat> GenerateOrientations(int count);
// Empty if nothing of the mesh is seen.
std::vector<engine::Vec2> TraceSilhouette(const engine::Mesh& mesh, const engine::Quat& turn);
// The pixels along the edge of the first area in a mask, whose lowest row comes first.
std::vector<engine::Vec2> TraceBoundary(const std::vector<char>& mask, int width);

// The scale at which a thing covers as much of the board as all others, so that a finger hits it as easily.
float RescueScale(const std::vector<BakedSilhouette>& silhouettes);
