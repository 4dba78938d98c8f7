#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// Square cells over a part of the plane, counted row by row from the lower left corner.
struct CellGrid {
  int Cols = 0, Rows = 0;
  float CellSize = 0;
  Vec2 OriginLocal{0};  // corner of cell 0

  int CellCount() const { return Cols * Rows; }
  Vec2 CellToLocal(int cell) const;
  // -1 outside the grid.
  int LocalToCell(Vec2 point) const;
  // The up to eight neighbours of a cell: first those at its sides. `visit` takes the cell and the way there.
  template <class Visit>
  void ForEachNeighbour(int cell, Visit visit) const {
    static constexpr int dc[] = {1, -1, 0, 0, 1, 1, -1, -1}, dr[] = {0, 0, 1, -1, 1, -1, 1, -1};
    for (int i = 0; i < 8; ++i) {
      const int col = cell % Cols + dc[i], row = cell / Cols + dr[i];
      if (col >= 0 && col < Cols && row >= 0 && row < Rows)
        visit(col + row * Cols, i < 4 ? CellSize : CellSize * 1.4142135f);
    }
  }
  // Whether it has cells, and the list one value for each of them.
  bool Fits(const auto& perCell) const {
    return Cols > 0 && Rows > 0 && CellSize > 0 && perCell.size() == size_t(CellCount());
  }
};
using CellMask = std::vector<char>;

// An area of cells that is filled along a path.
struct FillGrid : CellGrid {
  FillGrid(const CellGrid& cells, CellMask inside) : CellGrid(cells), Inside(std::move(inside)) {}

  // Computes how far each cell lies from the area's edge.
  void BuildClearance(float edgePadding);
  // Computes which part of the path each cell belongs to. Cells that the path does not reach through the area stay NaN.
  void BuildPathParam(const std::vector<Vec2>& path);
  // Sorts the reachable cells by when they are filled: with a `gravityBlend` of 0 from the start of the path on, with 1
  // from the lowest cell up. `gravityProj` says how low each cell lies.
  void BuildPriorityAndOrder(const std::vector<float>& gravityProj, float gravityBlend);
  bool IsReachable(int cell) const { return PathParam[cell] == PathParam[cell]; }

  const CellMask Inside;
  std::vector<float> Clearance, PathParam;
  std::vector<int> Order;
};

// Finds the first place in an order of cells where a circle still has room.
class ClearanceField {
 public:
  // No circle is larger than `maxRadius`. Each keeps others out of `spacingScale` times its radius.
  ClearanceField(const FillGrid& grid, float maxRadius, float spacingScale);
  void SetSpacingScale(float scale) { _spacingScale = scale; }
  // Only these cells are looked at, in this order.
  void SetRegion(std::vector<int> cells);
  // The first cell with room for the circle, or -1.
  int FirstFit(float radius) const;
  void Stamp(Vec2 centre, float radius);

 private:
  void SetLeaf(int place, float value);

  const FillGrid& _grid;
  const float _maxRadius;
  float _spacingScale;
  std::vector<float> _clear;  // the largest radius that still fits around each cell
  std::vector<int> _region, _placeOfCell;
  // A binary tree over the region: each node holds the largest _clear below it. Its second half are the leaves.
  std::vector<float> _tree;
};

// Finds a path between two points that keeps away from the area's edges, the more the larger `centreBias` is. Empty if
// there is none. The grid needs its clearance. Meant for drawing layouts; so far only a test calls it.
std::vector<Vec2> FindCenterline(const FillGrid& grid, Vec2 from, Vec2 to, float centreBias, float simplifyTolerance);
}  // namespace game
