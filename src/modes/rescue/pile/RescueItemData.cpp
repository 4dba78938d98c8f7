#include "modes/rescue/pile/RescueItemData.h"

#include <algorithm>
#include <cmath>

#include "modes/rescue/layout/PolygonRaster.h"

namespace game {
const RescueMatchItemData::Angle& RescueLevelItemData::AngleAt(int index) const {
  return MatchItemData->Angles.at(size_t(std::clamp(index, 0, AngleCount() - 1)));
}
float RescueLevelItemData::AngleArea(int index) const {
  const auto& angle = AngleAt(index);
  return (angle.Area > 0 ? angle.Area : PolygonRaster::Area(angle.Path)) * Scale() * Scale();
}
float RescueLevelItemData::AngleRadius(int index) const {
  return PolygonRaster::Circumradius(AngleAt(index).Path) * Scale();
}
float RescueLevelItemData::MaxFootprintRadius() const {
  float radius = 0;
  for (int i = 0; i < AngleCount(); ++i) radius = std::max(radius, AngleRadius(i));
  return radius;
}
std::vector<Vec2> RescueLevelItemData::Footprint(int index, int spinStep) const {
  const float angle = glm::radians(SpinDegrees(spinStep)), cosine = std::cos(angle), sine = std::sin(angle);
  std::vector<Vec2> footprint = AngleAt(index).Path;
  for (Vec2& p : footprint) p = Vec2(p.x * cosine - p.y * sine, p.x * sine + p.y * cosine) * Scale();
  return footprint;
}
}  // namespace game
