#pragma once
#include <vector>

#include "modes/rescue/layout/FillGrid.h"

namespace game {
// What is to be placed in an area, and how densely. Places are in the layout's own units.
struct FillRequest {
  CellGrid Grid;
  CellMask Inside;                              // where anything may lie
  CellMask ItemRegion, RockRegion, WallRegion;  // each may be empty: the first two are as large as Inside then
  std::vector<Vec2> ItemPath, RockPath, WallPath;
  std::vector<float> GravityProj;               // how low each cell lies; empty where nothing pulls
  std::vector<std::vector<Vec2>> ItemPolygons;  // the outline of each item, around its own middle
  std::vector<int> ItemMatchGroups;             // the kind of each item
  std::vector<float> RockRadii;                 // more than have room: they are tried in this order
  float GravityBlend = 0;                       // 0 fills along the paths, 1 from below
  float SealRadius = 0;                         // the gap between items and rocks
  float EdgePadding = 0;
  float ItemOverlap = 0, RockOverlap = 0;  // the share by which neighbours may overlap
  int AreaSliceCount = 0;                  // of FillResult::CumulativeArea; 0 makes none
};

enum class FillItemKind { Item, Rock };
struct PlacedCell {
  int Cell;
  Vec2 Local;
  float Radius;
  FillItemKind Kind;
  int ItemIndex;  // in ItemPolygons or RockRadii
};
struct FillResult {
  std::vector<PlacedCell> Placed;  // items, then rocks
  std::vector<Vec2> Divider;       // the edge of the rocks' area, in pairs of points
  // The area that the wall sweeps from the start of its path to the end of each slice of it. Begins with 0.
  std::vector<float> CumulativeArea;
  std::vector<float> CellT;  // where on the wall's path each cell lies; NaN for cells that it does not reach
  CellMask WallCell;         // which cells were counted
};

// Lays out the pile of a level: items from the start of their path on, then rocks beyond them. Keeps no state: the same
// request gives the same pile.
struct FillSolver {
  // Places a multiple of three of each kind, so that all can be matched. The log tells what has no room.
  static FillResult Solve(const FillRequest& request);
};
}  // namespace game
