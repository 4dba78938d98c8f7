/*
 * Loads a level's layout, refuses one that cannot be played or would cost too much, and derives
 * the cell grid, masks, paths and screen offsets from it. Grid is worked out anew from the
 * outlines on each call, and masks of the same layout share its cell numbers, so they can be
 * combined cell by cell. The remaining functions turn layout types into names and back and look up
 * the share of rocks.
 */
#include "modes/rescue/layout/RescueLayout.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <algorithm>
#include <charconv>
#include <glm/common.hpp>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"
#include "modes/rescue/layout/PolygonRaster.h"

namespace game {
namespace {
// A name's position is the number of its RescueLevelLayoutType, so the order must match the enum.
constexpr std::string_view LayoutNames[] = {"S", "ArcWall", "WallBridge", "Atlas"};
// Layouts are downloaded. What goes beyond this would take time and memory that no phone has.
constexpr int MostCells = 250'000, MostIterations = 50, MostSlices = 1000;
constexpr float Farthest = 100;  // units from the middle of the board, and the widest gap in the pile

bool IsWithinReach(const RescueLevelLayoutData& layout) {
  const auto& filler = layout.FillerConfig;
  const auto isBoxNear = [](const RescueSpawnerData& box) {
    return RescueLevelLayoutData::IsNear({box.SpawnPosition, box.SpawnBoxSize});
  };
  return std::max({std::abs(filler.SealRadius), std::abs(filler.EdgePadding), layout.SpawnConfig.SpawnAreaTolerance}) <=
             Farthest &&
         std::ranges::all_of(layout.Paths, &RescueLevelLayoutData::IsNear, &RescueLevelPath::Points) &&
         std::ranges::all_of(layout.BackgroundColliderPaths, &RescueLevelLayoutData::IsNear) &&
         std::ranges::all_of(layout.SpawnConfig.ItemSpawners, isBoxNear) &&
         std::ranges::all_of(layout.SpawnConfig.RockSpawners, isBoxNear);
}
}  // namespace

bool RescueLevelLayoutData::IsNear(const std::vector<Vec2>& points) {
  return std::ranges::all_of(points, [](Vec2 at) { return std::max(std::abs(at.x), std::abs(at.y)) <= Farthest; });
}

std::shared_ptr<RescueLevelLayoutData> RescueLevelLayoutData::Read(RescueLevelLayoutType type) {
  if (type == RescueLevelLayoutType::None) return nullptr;
  const std::string path = RescueLevelDataUtils::FolderOf(type) + "/Layout";
  auto layout = ReadRecordFile<RescueLevelLayoutData>(path);
  const auto refuse = [&](const char* reason) {
    LogManager::ReportError(LogTag::RescueLevel, "The layout {} cannot be played: {}", path, reason);
    return nullptr;
  };
  if (!layout) return refuse("it is missing");
  if (layout->WinConfig.Type == RescueLevelWinConditionType::None) return refuse("nothing wins it");
  // Other path types fall back to this one, so past this check GetPath finds at least two points
  // for every type.
  if (layout->GetPath(RescueLevelPathType::Item).empty()) return refuse("it has no path for things");
  if (const int cells = layout->Grid().CellCount(); cells <= 0 || cells > MostCells) return refuse("it has no area");
  if (!IsWithinReach(*layout)) return refuse("it reaches too far");
  if (std::max(layout->VelocityIterations, layout->PositionIterations) > MostIterations ||
      layout->FillerConfig.AreaSliceCount > MostSlices)
    return refuse("it takes too long");
  return layout;
}

CellGrid RescueLevelLayoutData::Grid() const {
  // Starts inside out, so that the first corner sets both ends. Without corners `low` stays above
  // `high` and the grid comes out empty.
  Vec2 low(1e9f), high(-1e9f);
  for (const auto* role : {&Areas.Item, &Areas.Rock, &Areas.Wall})
    for (const auto& outline : *role)
      for (const Vec2 corner : outline) {
        low = glm::min(low, corner);
        high = glm::max(high, corner);
      }
  if (low.x >= high.x || CellSize <= 0) return {};
  // Read counts the cells before it checks distances. The cap keeps their number at 100 million at
  // most, which an int can hold.
  const Vec2 cells = glm::min(glm::ceil((high - low) / CellSize), Vec2(10'000));
  return {int(cells.x), int(cells.y), CellSize, low};
}
CellMask RescueLevelLayoutData::BuildMask(const std::vector<std::vector<Vec2>>& outlines) const {
  const CellGrid grid = Grid();
  CellMask mask(size_t(grid.CellCount()));
  for (int cell = 0; cell < grid.CellCount(); ++cell)
    mask[cell] = std::ranges::any_of(
        outlines, [&](const auto& outline) { return PolygonRaster::Contains(outline, grid.CellToLocal(cell)); });
  return mask;
}

const std::vector<Vec2>& RescueLevelLayoutData::GetPath(RescueLevelPathType type) const {
  static const std::vector<Vec2> none;
  // Looks only at the first path of the type. With fewer than two points it counts as absent and
  // the Item path is used; for Item itself `none` ends the recursion.
  const auto found = std::ranges::find(Paths, type, &RescueLevelPath::Type);
  if (found != Paths.end() && found->Points.size() > 1) return found->Points;
  return type == RescueLevelPathType::Item ? none : GetPath(RescueLevelPathType::Item);
}

float RescueLevelLayoutData::PivotOffsetY(float screenBottom, float screenTop) const {
  const CellGrid grid = Grid();
  const float bottom = grid.OriginLocal.y, top = bottom + float(grid.Rows) * grid.CellSize;
  // Bottom only pushes the board up: with its lower edge at -7 and the screen's at -5 it moves by
  // 2, with its edge at -4 it stays. Top only pushes it down.
  if (Pivot == RescueLevelLayoutPivot::Bottom) return std::max(0.f, screenBottom - bottom);
  return Pivot == RescueLevelLayoutPivot::Top ? std::min(0.f, screenTop - top) : 0;
}
float RescueLevelLayoutData::CoverOffsetY(float boardOffsetY, float screenBottom, float screenTop) const {
  // Something ReferenceHeight tall and centred on this offset still reaches the screen's top. With
  // a height of 20, a top of 8 and a board offset of -5 the result is -2, and -2 + 10 = 8.
  if (Pivot == RescueLevelLayoutPivot::Top) return std::max(boardOffsetY, screenTop - ReferenceHeight / 2);
  return Pivot == RescueLevelLayoutPivot::Bottom ? std::min(boardOffsetY, screenBottom + ReferenceHeight / 2) : 0;
}

RescueLevelLayoutType RescueLevelDataUtils::GetLayoutType(int index) {
  if (index >= 0 && index < int(std::size(LayoutNames))) return RescueLevelLayoutType(index);
  LogManager::LogError(LogTag::RescueLevel,
                       "Rescue level data has undefined RescueLevelLayoutType index {}! Falling back to None.", index);
  return RescueLevelLayoutType::None;
}
RescueLevelLayoutType RescueLevelDataUtils::ParseLayoutType(const std::string& text) {
  const auto plain = [](std::string_view from) {
    std::string letters;
    // The type is unsigned because isspace and tolower are undefined for negative characters other
    // than EOF. "Arc Wall", "arcwall" and "1" all end up as ArcWall.
    for (const unsigned char c : from)
      if (!std::isspace(c)) letters += char(std::tolower(c));
    return letters;
  };
  const std::string wanted = plain(text);
  for (int i = 0; i < int(std::size(LayoutNames)); ++i)
    if (wanted == plain(LayoutNames[i]) || wanted == std::to_string(i)) return RescueLevelLayoutType(i);
  if (wanted != "none" && wanted != "-1")
    LogManager::LogWarning(LogTag::RescueLevel, "Unknown rescue level layout type '{}'.", text);
  return RescueLevelLayoutType::None;
}
std::string RescueLevelDataUtils::NameOf(RescueLevelLayoutType type) {
  return type == RescueLevelLayoutType::None ? "None" : std::string(LayoutNames[int(type)]);
}
RescueLevelWallType RescueLevelDataUtils::GetWallType(RescueLevelLayoutType type) {
  if (type == RescueLevelLayoutType::S) return RescueLevelWallType::Directional;
  return type == RescueLevelLayoutType::ArcWall ? RescueLevelWallType::Arc : RescueLevelWallType::None;
}
float RescueLevelDataUtils::GetRockShareAt(const Rules& rules, float progress) {
  if (rules.empty()) return 0;
  // The first match wins and its bound is exclusive, so rules must come in rising order. With
  // bounds of 10 and 20, a progress of 10 takes the second rule; 20 matches none and falls back to
  // the last.
  const auto found = std::ranges::find_if(rules, [progress](const auto& rule) { return progress < rule.until(); });
  const auto& rule = found == rules.end() ? *rules.rbegin() : *found;
  return Clamp01(float(rule.percentage()) / 100);
}
}  // namespace game
