#pragma once
#include "engine/drawing/Mesh.h"

// Gives the mesh a convex hull of 16 points, or up to 32 if the shape needs them, with the volume of the exact hull.
// Returns that volume.
float FitHull(engine::Mesh& mesh);
