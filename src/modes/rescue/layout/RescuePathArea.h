#pragma once
#include <vector>

#include "modes/rescue/layout/CatmullRom.h"
#include "modes/rescue/layout/FillGrid.h"

namespace game {
// How much of a layout lies behind each point of the wall's path, and to which point of the path each place belongs.
// All points are in world space.
class RescuePathArea {
 public:
  // The solver's measurements, for a path in world space. `WorldToLocal` leads to the units of the grid.
  struct Data {
    std::vector<Vec2> WorldKnots;
    std::vector<float> CumulativeArea;
    std::vector<float> CellT = {};
    CellMask WallCell = {};
    CellGrid Grid = {};
    Mat4 WorldToLocal{1};
  };
  void SetData(Data data);

  const CatmullRomPath& Path() const { return _path; }
  float TotalArea() const { return _data.CumulativeArea.empty() ? 0 : _data.CumulativeArea.back(); }
  bool HasData() const { return !_data.CumulativeArea.empty() && _path.IsValid(); }

  // The area between two places of the path, in either order.
  float AreaBetween(float a, float b) const;
  // Which place of the path belongs to this point.
  float ProjectToT(Vec2 point) const;
  bool IsInWallRegion(Vec2 point) const;
  // Whether the path leads there at all.
  bool HasCell(Vec2 point) const;

 private:
  float AreaUpTo(float t) const;
  int WorldToCell(Vec2 point) const;

  Data _data;
  CatmullRomPath _path;
};
}  // namespace game
