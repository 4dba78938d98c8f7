#pragma once
#include <vector>

#include "modes/rescue/layout/FillGrid.h"

namespace game {
// Finds the area for rocks, which a gap separates from all items.
struct SealFlood {
  struct Circle {
    Vec2 Centre;
    float Radius;
  };
  // The cells of the grid's area that lie farther than `sealRadius` from all circles.
  static CellMask ComputeRockFree(const FillGrid& grid, const std::vector<Circle>& items, float sealRadius);
  // The free cell that lies farthest along the grid's path, or -1.
  static int FindFarSeed(const FillGrid& grid, const CellMask& free);
  // All free cells that are connected with `seed`.
  static CellMask FloodFarComponent(const FillGrid& grid, const CellMask& free, int seed);
  // The line between the area and the other cells inside the grid's area: points 0 and 1, 2 and 3 and so on.
  static std::vector<Vec2> BuildDivider(const FillGrid& grid, const CellMask& area);
};
}  // namespace game
