#pragma once
#include "engine/drawing/Mesh.h"

// Gives the mesh its hull: 16 points where they do, up to 32 where the shape needs them, as large as the shape itself.
// Returns the volume within.
float FitHull(engine::Mesh& mesh);
