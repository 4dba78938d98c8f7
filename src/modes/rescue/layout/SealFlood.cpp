#include "modes/rescue/layout/SealFlood.h"

#include <glm/geometric.hpp>

namespace game {
CellMask SealFlood::ComputeRockFree(const FillGrid& grid, const std::vector<Circle>& items, float sealRadius) {
  CellMask free = grid.Inside;
  for (const auto& [centre, radius] : items) {
    const float reach = radius + sealRadius;
    const auto cellAt = [&](float way, int last) { return std::clamp(int(std::floor(way / grid.CellSize)), 0, last); };
    const Vec2 low = centre - reach - grid.OriginLocal, high = centre + reach - grid.OriginLocal;
    for (int row = cellAt(low.y, grid.Rows - 1); row <= cellAt(high.y, grid.Rows - 1); ++row)
      for (int col = cellAt(low.x, grid.Cols - 1); col <= cellAt(high.x, grid.Cols - 1); ++col)
        if (const int cell = col + row * grid.Cols; glm::distance(grid.CellToLocal(cell), centre) <= reach)
          free[cell] = false;
  }
  return free;
}

int SealFlood::FindFarSeed(const FillGrid& grid, const CellMask& free) {
  int seed = -1;
  for (int cell = 0; cell < grid.CellCount(); ++cell)
    if (free[cell] && grid.IsReachable(cell) && (seed < 0 || grid.PathParam[cell] > grid.PathParam[seed])) seed = cell;
  return seed;
}

CellMask SealFlood::FloodFarComponent(const FillGrid& grid, const CellMask& free, int seed) {
  CellMask area(free.size(), false);
  std::vector<int> next{seed};
  area[seed] = true;
  while (!next.empty()) {
    const int cell = next.back();
    next.pop_back();
    grid.ForEachNeighbour(cell, [&](int neighbour, float) {
      if (!free[neighbour] || area[neighbour]) return;
      area[neighbour] = true;
      next.push_back(neighbour);
    });
  }
  return area;
}

// Marching squares between the middles of four cells each.
std::vector<Vec2> SealFlood::BuildDivider(const FillGrid& grid, const CellMask& area) {
  std::vector<Vec2> divider;
  for (int row = 0; row + 1 < grid.Rows; ++row)
    for (int col = 0; col + 1 < grid.Cols; ++col) {
      const int first = col + row * grid.Cols;
      const int corners[] = {first, first + 1, first + 1 + grid.Cols, first + grid.Cols};
      if (std::ranges::any_of(corners, [&](int cell) { return !grid.Inside[cell]; })) continue;
      const auto crosses = [&](int a, int b) { return area[corners[a]] != area[corners[b]]; };
      const auto middle = [&](int a, int b) {
        return (grid.CellToLocal(corners[a]) + grid.CellToLocal(corners[b])) / 2.f;
      };
      const Vec2 bottom = middle(0, 1), right = middle(1, 2), top = middle(2, 3), left = middle(3, 0);
      const bool onBottom = crosses(0, 1), onRight = crosses(1, 2), onTop = crosses(2, 3), onLeft = crosses(3, 0);
      const auto add = [&](Vec2 from, Vec2 to) { divider.insert(divider.end(), {from, to}); };
      if (onBottom && onRight && onTop && onLeft) {  // two opposite corners: each gets a line of its own
        const bool isFirstIn = area[corners[0]];
        isFirstIn ? add(left, bottom) : add(bottom, right);
        isFirstIn ? add(right, top) : add(top, left);
      } else if (onBottom) {
        add(bottom, onTop ? top : onLeft ? left : right);
      } else if (onTop) {
        onLeft ? add(top, left) : add(right, top);
      } else if (onRight) {
        add(right, left);
      }
    }
  return divider;
}
}  // namespace game
