/*
 * Packs items and then rocks into the cells of a grid and tells where each one lies. Items are
 * tried by outline against a mask of taken cells, rocks by radius against a ClearanceField, so
 * each placed item is entered in both. It also leaves a circle in `_seals`, from which the flood
 * works out where rocks may lie. The grid's path values and order are built for the item path and
 * later overwritten for the rock path, so the steps of Filler depend on their order. Pruning and
 * logging come last, on the finished result.
 */
#include "modes/rescue/layout/FillSolver.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <map>

#include "foundation/logging/LogManager.h"
#include "modes/rescue/layout/PolygonRaster.h"
#include "modes/rescue/layout/SealFlood.h"

namespace game {
namespace {
constexpr int MatchSize = 3;

// An outline as cells around its middle.
struct PolyMask {
  struct Step {
    int Col, Row;
  };
  // Fit comes from the full outline and Stamp from the one scaled by `spacing`, so a later item
  // may cover a neighbour's rim but not its core. An ItemOverlap of 0.2 gives a spacing of 0.8.
  PolyMask(const std::vector<Vec2>& polygon, float spacing, float cellSize)
      : Inradius(PolygonRaster::Inradius(polygon)), Circumradius(PolygonRaster::Circumradius(polygon)) {
    std::vector<Vec2> eroded = polygon;
    for (Vec2& corner : eroded) corner *= spacing;
    // The nearest cells come first, because they soonest show that something lies there already.
    const int reach = int(std::ceil(Circumradius / cellSize)) + 1;
    for (int ring = 0; ring <= reach; ++ring)
      for (int row = -ring; row <= ring; ++row)
        for (int col = -ring; col <= ring; ++col) {
          if (std::max(std::abs(row), std::abs(col)) != ring) continue;
          const Vec2 at = Vec2(float(col), float(row)) * cellSize;
          if (PolygonRaster::Contains(polygon, at)) Fit.push_back({col, row});
          if (PolygonRaster::Contains(eroded, at)) Stamp.push_back({col, row});
        }
  }
  const float Inradius, Circumradius;
  std::vector<Step> Fit, Stamp;  // what must be free, and what is taken then
};

class Filler {
 public:
  Filler(const FillRequest& request, FillResult& result)
      : _request(request), _result(result), _grid(request.Grid, request.Inside) {}

  void Fill() {
    std::vector<float> gravity = _request.GravityProj;
    if (!_grid.Fits(gravity)) gravity.assign(_grid.Inside.size(), 0);
    _grid.BuildClearance(_request.EdgePadding);
    MeasureWall();
    _grid.BuildPathParam(_request.ItemPath);
    _grid.BuildPriorityAndOrder(gravity, _request.GravityBlend);
    // The wall is measured by now, so its results are returned even when no cell can be filled.
    if (_grid.Order.empty()) return;
    // The lower bound keeps a full overlap from shrinking the stamps to a single point.
    const float itemSpacing = std::clamp(1 - _request.ItemOverlap, 0.05f, 1.f);
    const float largestRock = _request.RockRadii.empty() ? 0 : std::ranges::max(_request.RockRadii);
    ClearanceField field(_grid, largestRock, itemSpacing);
    field.SetRegion({});
    PlaceItems(itemSpacing, field);
    if (!_request.RockRadii.empty()) PlaceRocks(gravity, field);
  }

 private:
  static bool IsIn(const CellMask& mask, int cell) { return mask.empty() || mask[cell]; }

  void MeasureWall() {
    const int slices = _request.AreaSliceCount;
    if (slices <= 0 || _request.WallPath.empty()) return;
    CellMask all = _request.Inside;
    for (size_t i = 0; i < _request.WallRegion.size(); ++i) all[i] |= _request.WallRegion[i];
    FillGrid swept(_request.Grid, std::move(all));
    swept.BuildPathParam(_request.WallPath);
    _result.WallCell = _request.WallRegion.empty() ? swept.Inside : _request.WallRegion;
    std::vector<float> areas(size_t(slices) + 1, 0);
    // Reachability is tested first, because NaN cannot be turned into a slice number. With 4
    // slices, a value of 0.5 is added to areas[3], while 1 would be slice 4, is clamped to 3 and
    // goes to areas[4].
    for (int cell = 0; cell < swept.CellCount(); ++cell)
      if (swept.IsReachable(cell) && _result.WallCell[cell])
        areas[1 + size_t(std::clamp(int(swept.PathParam[cell] * float(slices)), 0, slices - 1))] +=
            swept.CellSize * swept.CellSize;
    for (size_t i = 1; i < areas.size(); ++i) areas[i] += areas[i - 1];
    _result.CumulativeArea = std::move(areas);
    _result.CellT = std::move(swept.PathParam);
  }

  void PlaceItems(float spacing, ClearanceField& field) {
    std::vector<int> order;
    for (const int cell : _grid.Order)
      if (IsIn(_request.ItemRegion, cell)) order.push_back(cell);
    CellMask isTaken(_grid.Inside.size(), 0);
    std::map<std::vector<std::pair<float, float>>, PolyMask> masks;  // many items have the same outline
    // Cells are never freed again, so the taken ones at the front are skipped for good. A free
    // cell that is too narrow for one item stops the skipping, because a smaller item may still
    // fit there.
    size_t firstFree = 0;
    for (size_t index = 0; index < _request.ItemPolygons.size(); ++index) {
      const auto& polygon = _request.ItemPolygons[index];
      if (polygon.size() < 3) continue;
      std::vector<std::pair<float, float>> key;
      for (const Vec2 corner : polygon) key.emplace_back(corner.x, corner.y);
      const PolyMask& mask = masks.try_emplace(std::move(key), polygon, spacing, _grid.CellSize).first->second;
      while (firstFree < order.size() && isTaken[order[firstFree]]) ++firstFree;
      // The cheap tests come first: a cell with less Clearance than the Inradius is ruled out
      // without a walk through the mask.
      const auto found = std::find_if(order.begin() + long(firstFree), order.end(), [&](int cell) {
        return !isTaken[cell] && _grid.Clearance[cell] >= mask.Inradius && HasRoom(mask, cell, isTaken);
      });
      if (found == order.end()) continue;
      for (const auto [col, row] : mask.Stamp)
        if (const int cell = Neighbour(*found, col, row); cell >= 0) isTaken[cell] = true;
      Place(*found, mask.Circumradius, FillItemKind::Item, int(index));
      // The seal circle is scaled like the stamp, while the result and the field get the full
      // radius.
      _seals.push_back({_grid.CellToLocal(*found), mask.Circumradius * spacing});
      field.Stamp(_grid.CellToLocal(*found), mask.Circumradius);
    }
  }
  bool HasRoom(const PolyMask& mask, int cell, const CellMask& isTaken) const {
    return std::ranges::all_of(mask.Fit, [&](const PolyMask::Step& step) {
      const int there = Neighbour(cell, step.Col, step.Row);
      return there >= 0 && _grid.Inside[there] && IsIn(_request.ItemRegion, there) && !isTaken[there];
    });
  }
  // Column and row are checked apart, so that a step over the right border does not wrap into the
  // next row: with 10 columns, one column on from cell 19 is outside, not cell 20.
  int Neighbour(int cell, int cols, int rows) const {
    const int col = cell % _grid.Cols + cols, row = cell / _grid.Cols + rows;
    return col >= 0 && row >= 0 && col < _grid.Cols && row < _grid.Rows ? col + row * _grid.Cols : -1;
  }
  void Place(int cell, float radius, FillItemKind kind, int index) {
    _result.Placed.push_back({cell, _grid.CellToLocal(cell), radius, kind, index});
  }

  // Rocks lie behind the last item, in the far part that a gap seals off.
  void PlaceRocks(const std::vector<float>& gravity, ClearanceField& field) {
    CellMask free = SealFlood::ComputeRockFree(_grid, _seals, _request.SealRadius);
    _grid.BuildPathParam(_request.RockPath);
    _grid.BuildPriorityAndOrder(gravity, _request.GravityBlend);
    // Rocks start no earlier on their path than the farthest item in their region. Without such an
    // item the front stays at minus infinity and holds back no reachable cell.
    float front = -std::numeric_limits<float>::infinity();
    for (const PlacedCell& item : _result.Placed)
      if (IsIn(_request.RockRegion, item.Cell) && _grid.IsReachable(item.Cell))
        front = std::max(front, _grid.PathParam[item.Cell]);
    // NaN fails the comparison with every front, so cells that the rock path does not reach drop
    // out here too.
    for (int cell = 0; cell < _grid.CellCount(); ++cell)
      free[cell] = free[cell] && IsIn(_request.RockRegion, cell) && _grid.PathParam[cell] >= front;
    const int seed = SealFlood::FindFarSeed(_grid, free);
    if (seed < 0) return;
    const CellMask area = SealFlood::FloodFarComponent(_grid, free, seed);
    _result.Divider = SealFlood::BuildDivider(_grid, area);
    std::vector<int> order;
    for (const int cell : _grid.Order)
      if (area[cell]) order.push_back(cell);
    field.SetSpacingScale(std::clamp(1 - _request.RockOverlap, 0.05f, 1.f));
    field.SetRegion(std::move(order));
    for (size_t index = 0; index < _request.RockRadii.size(); ++index) {
      const float radius = _request.RockRadii[index];
      const int cell = field.FirstFit(radius);
      if (cell < 0) continue;  // a smaller one may still fit
      Place(cell, radius, FillItemKind::Rock, int(index));
      field.Stamp(_grid.CellToLocal(cell), radius);
    }
  }

  const FillRequest& _request;
  FillResult& _result;
  FillGrid _grid;
  std::vector<SealFlood::Circle> _seals;
};

// Takes away what was placed last of each kind until the rest can be matched.
void PruneIncompleteMatchGroups(const FillRequest& request, FillResult& result) {
  const auto& groups = request.ItemMatchGroups;
  // `excess` holds by how many the placed items of a kind exceed a multiple of three: 7 placed
  // give 1, so one is removed and 6 stay. Rocks, and items without an entry in ItemMatchGroups,
  // have no kind and are kept.
  std::map<int, int> excess, removed;
  const auto kindOf = [&](const PlacedCell& placed) {
    return placed.Kind == FillItemKind::Item && size_t(placed.ItemIndex) < groups.size() ? &groups[placed.ItemIndex]
                                                                                         : nullptr;
  };
  for (const PlacedCell& placed : result.Placed)
    if (const int* kind = kindOf(placed)) excess[*kind] = (excess[*kind] + 1) % MatchSize;
  int count = 0;
  // Going backwards, an erased entry shifts only those that were already looked at.
  for (size_t i = result.Placed.size(); i-- > 0;) {
    const int* kind = kindOf(result.Placed[i]);
    if (!kind || excess[*kind] == 0) continue;
    --excess[*kind];
    ++removed[*kind];
    ++count;
    result.Placed.erase(result.Placed.begin() + long(i));
  }
  if (count == 0) return;
  std::vector<std::string> kinds;
  for (const auto& [kind, times] : removed) kinds.push_back(fmt::format("id {} x{}", kind, times));
  std::ranges::sort(kinds);
  LogManager::LogError(LogTag::RescueLevel,
                       "[FillSolver] {} item(s) that fit were removed again so every item id's placed count stays a "
                       "multiple of the match size {} — the leftover could never be matched away: {}. Their space is "
                       "left empty. Lower the level's item counts or give the layout more room.",
                       count, MatchSize, fmt::join(kinds, ", "));
}

// Runs after the pruning, so removed items count as missing too, as do outlines with fewer than
// three corners.
void LogUnplaced(const FillRequest& request, const FillResult& result) {
  const auto items = std::ranges::count(result.Placed, FillItemKind::Item, &PlacedCell::Kind);
  const auto missing = long(request.ItemPolygons.size()) - items;
  // Rocks are not counted, because there are always more than have room.
  if (missing > 0)
    LogManager::LogWarning(LogTag::RescueLevel, "[FillSolver] {} of {} item(s) didn't fit.", missing,
                           request.ItemPolygons.size());
}
}  // namespace

FillResult FillSolver::Solve(const FillRequest& request) {
  FillResult result;
  // The mask is indexed by cell throughout, so a grid without cells or a mask of another length
  // gives an empty result.
  if (!request.Grid.Fits(request.Inside)) return result;
  Filler(request, result).Fill();
  PruneIncompleteMatchGroups(request, result);
  LogUnplaced(request, result);
  return result;
}
}  // namespace game
