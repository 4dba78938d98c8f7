#include "modes/rescue/layout/RescuePathArea.h"

#include <algorithm>
#include <cmath>

namespace game {
void RescuePathArea::SetData(Data data) {
  _data = std::move(data);
  _path = _data.WorldKnots.size() > 1 ? CatmullRomPath(_data.WorldKnots) : CatmullRomPath();
}

float RescuePathArea::AreaUpTo(float t) const {
  const auto& table = _data.CumulativeArea;
  const float place = Clamp01(t) * float(table.size() - 1);
  const size_t slice = std::min(size_t(place), table.size() - 2);
  return Lerp(table[slice], table[slice + 1], place - float(slice));
}
float RescuePathArea::AreaBetween(float a, float b) const {
  return _data.CumulativeArea.size() < 2 ? 0 : std::abs(AreaUpTo(b) - AreaUpTo(a));
}

int RescuePathArea::WorldToCell(Vec2 point) const {
  if (!_data.Grid.Fits(_data.CellT)) return -1;
  return _data.Grid.LocalToCell(Vec2(_data.WorldToLocal * Vec4(point, 0, 1)));
}
bool RescuePathArea::HasCell(Vec2 point) const {
  const int cell = WorldToCell(point);
  return cell >= 0 && !std::isnan(_data.CellT[cell]);
}
float RescuePathArea::ProjectToT(Vec2 point) const {
  return HasCell(point) ? _data.CellT[WorldToCell(point)] : _path.NearestT(point);
}
bool RescuePathArea::IsInWallRegion(Vec2 point) const {
  const int cell = WorldToCell(point);
  return cell >= 0 && size_t(cell) < _data.WallCell.size() && _data.WallCell[cell];
}
}  // namespace game
