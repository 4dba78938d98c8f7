/*
 * Prepares a grid of cells for being filled along a path, and finds ways through it.
 * BuildClearance measures the room around the cells, BuildPathParam spreads the places on the path
 * to the cells around it, and BuildPriorityAndOrder, which needs these, sorts the cells.
 * ClearanceField starts from the clearance and keeps its own values: FirstFit names the first cell
 * of a region with enough room, and Stamp takes room away around a circle. FindCenterline searches
 * on the clearance, too, for a way that keeps to wide places.
 */
#include "modes/rescue/layout/FillGrid.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <queue>

#include "engine/physics2d/Outline.h"
#include "modes/rescue/layout/CatmullRom.h"

namespace game {
namespace {
constexpr float Infinity = std::numeric_limits<float>::infinity();

// The nearest first, and of equal ones the lower cell.
using Frontier = std::priority_queue<std::pair<float, int>, std::vector<std::pair<float, int>>, std::greater<>>;

// For each place of a line the smallest of `values` plus its squared distance: the lower envelope of parabolas.
void SpreadSquares(std::vector<float>& values) {
  const int count = int(values.size());
  std::vector<int> vertices{0};
  std::vector<float> bounds{-Infinity};
  // Where the parabola of `q` comes below the one of `p`. With values 4 at place 0 and 0 at place
  // 2 they meet at 0, where both give 4.
  const auto meet = [&](int p, int q) {
    return (values[q] + float(q) * float(q) - values[p] - float(p) * float(p)) / (2 * float(q - p));
  };
  for (int q = 1; q < count; ++q) {
    // A parabola that the new one undercuts before its own stretch begins is nowhere the lowest.
    // The first bound, minus infinity, always stays.
    while (vertices.size() > 1 && meet(vertices.back(), q) <= bounds.back()) {
      vertices.pop_back();
      bounds.pop_back();
    }
    bounds.push_back(meet(vertices.back(), q));
    vertices.push_back(q);
  }
  std::vector<float> spread(values.size());
  size_t k = 0;
  for (int q = 0; q < count; ++q) {
    while (k + 1 < vertices.size() && bounds[k + 1] < float(q)) ++k;
    spread[q] = values[vertices[k]] + float((q - vertices[k]) * (q - vertices[k]));
  }
  values = std::move(spread);
}

struct Sample {
  Vec2 Point;
  float T;
};
// Points so close to each other that no cell on the way is left out.
std::vector<Sample> Resample(const std::vector<Vec2>& path, float cellSize) {
  if (path.empty()) return {};
  float longest = 0;
  for (size_t i = 1; i < path.size(); ++i) longest = std::max(longest, glm::distance(path[i - 1], path[i]));
  // Pieces of about 0.3 cells on the longest stretch, within 4 to 128: a stretch of 5 with cells
  // of 1 gets 17.
  const int subdivisions = int(std::clamp(std::ceil(longest / std::max(0.3f * cellSize, 1e-4f)), 4.f, 128.f));
  const CatmullRomPath curve(path, subdivisions);
  if (curve.Length() < 1e-6f) return {{curve.Points()[0], 0}};
  std::vector<Sample> samples;
  const float step = std::max(0.6f * cellSize, 1e-4f);
  for (int i = 0; float(i) * step <= curve.Length(); ++i) {
    const float t = float(i) * step / curve.Length();
    samples.push_back({curve.GetPosition(t), t});
  }
  samples.push_back({curve.Points().back(), 1});
  return samples;
}
}  // namespace

Vec2 CellGrid::CellToLocal(int cell) const {
  return OriginLocal + Vec2(float(cell % Cols) + 0.5f, float(cell / Cols) + 0.5f) * CellSize;
}
int CellGrid::LocalToCell(Vec2 point) const {
  const Vec2 place = glm::floor((point - OriginLocal) / CellSize);
  const bool isInside = place.x >= 0 && place.y >= 0 && place.x < float(Cols) && place.y < float(Rows);
  return isInside ? int(place.x) + int(place.y) * Cols : -1;
}

void FillGrid::BuildClearance(float edgePadding) {
  std::vector<float> squares(Inside.size());
  // Cells inside start with more than any squared distance within the grid, cells outside with 0.
  for (size_t i = 0; i < squares.size(); ++i) squares[i] = Inside[i] ? float(Rows * Rows + Cols * Cols + 1) : 0;
  const auto spread = [&](int lines, int length, int nextLine, int next) {
    std::vector<float> line(static_cast<size_t>(length));
    for (int i = 0; i < lines; ++i) {
      for (int k = 0; k < length; ++k) line[k] = squares[i * nextLine + k * next];
      SpreadSquares(line);
      for (int k = 0; k < length; ++k) squares[i * nextLine + k * next] = line[k];
    }
  };
  // First along each column, then along each row: the two passes together give the squared
  // distance in the plane.
  spread(Cols, Rows, 1, Cols);
  spread(Rows, Cols, Cols, 1);
  Clearance.assign(Inside.size(), 0);
  for (int cell = 0; cell < CellCount(); ++cell) {
    if (!Inside[cell]) continue;
    const int col = cell % Cols, row = cell / Cols;
    const float toRim = float(std::min({col + 1, Cols - col, row + 1, Rows - row}));  // beyond it all is outside
    const float distance = std::min(std::sqrt(squares[cell]), toRim);
    // Distances run between cell centres, so half a cell is taken off: beside an outside cell,
    // distance 1 leaves 0.5 cells before the padding.
    Clearance[cell] = std::max(CellSize * (distance - 0.5f) - edgePadding, 0.f);
  }
}

void FillGrid::BuildPathParam(const std::vector<Vec2>& path) {
  // Cells outside, or cut off from the path, stay NaN.
  PathParam.assign(Inside.size(), NAN);
  std::vector<float> distance(Inside.size(), Infinity);
  Frontier frontier;
  for (const auto& [point, t] : Resample(path, CellSize)) {
    const int cell = LocalToCell(point);
    // A cell that the path crosses twice keeps the `t` of its first visit.
    if (cell < 0 || !Inside[cell] || distance[cell] == 0) continue;
    distance[cell] = 0;
    PathParam[cell] = t;
    frontier.push({0, cell});
  }
  while (!frontier.empty()) {
    const auto [way, cell] = frontier.top();
    frontier.pop();
    if (way > distance[cell]) continue;
    ForEachNeighbour(cell, [&, from = cell, before = way](int next, float step) {
      if (!Inside[next] || before + step >= distance[next]) return;
      distance[next] = before + step;
      PathParam[next] = PathParam[from];
      frontier.push({distance[next], next});
    });
  }
}

void FillGrid::BuildPriorityAndOrder(const std::vector<float>& gravityProj, float gravityBlend) {
  Order.clear();
  float low = Infinity, high = -Infinity;
  for (int cell = 0; cell < CellCount(); ++cell) {
    if (!IsReachable(cell)) continue;
    Order.push_back(cell);
    low = std::min(low, gravityProj[cell]);
    high = std::max(high, gravityProj[cell]);
  }
  const auto priority = [&](int cell) {
    // 0 at the largest projection and 1 at the smallest, or 0 everywhere if all are equal. With a
    // blend of 0.5, a height of 0.5 and a path parameter of 0.2 give 0.35.
    const float height = high - low > 1e-9f ? (high - gravityProj[cell]) / (high - low) : 0;
    return std::pair(height * gravityBlend + (1 - gravityBlend) * PathParam[cell], cell);
  };
  std::ranges::sort(Order, {}, priority);
}

ClearanceField::ClearanceField(const FillGrid& grid, float maxRadius, float spacingScale)
    : _grid(grid), _maxRadius(maxRadius), _spacingScale(spacingScale), _clear(grid.Inside.size(), -1) {
  for (int cell = 0; cell < grid.CellCount(); ++cell)
    if (grid.IsReachable(cell)) _clear[cell] = std::min(grid.Clearance[cell], maxRadius);
}
// Room that earlier stamps took stays taken, as the new tree is filled from `_clear`. This must
// come before Stamp, which looks up `_placeOfCell`.
void ClearanceField::SetRegion(std::vector<int> cells) {
  _region = std::move(cells);
  _placeOfCell.assign(_clear.size(), -1);
  // Five cells get 8 leaves, in nodes 8 to 15; the unused ones hold -1, and each node above holds
  // the larger of its two.
  const size_t leaves = std::bit_ceil(std::max<size_t>(_region.size(), 1));
  _tree.assign(2 * leaves, -1);
  for (size_t i = 0; i < _region.size(); ++i) {
    _placeOfCell[_region[i]] = int(i);
    _tree[leaves + i] = _clear[_region[i]];
  }
  for (size_t node = leaves - 1; node > 0; --node) _tree[node] = std::max(_tree[2 * node], _tree[2 * node + 1]);
}
int ClearanceField::FirstFit(float radius) const {
  // The root holds the largest room. From there the way goes left whenever the left half has a
  // fit, so it finds the cell that comes first in the region, not the widest.
  if (_region.empty() || _tree[1] < radius) return -1;
  size_t node = 1;
  while (node < _tree.size() / 2) node = _tree[2 * node] >= radius ? 2 * node : 2 * node + 1;
  const size_t place = node - _tree.size() / 2;
  return place < _region.size() ? _region[place] : -1;
}
void ClearanceField::Stamp(Vec2 centre, float radius) {
  // No cell has more room than `_maxRadius`, so with a spacing scale up to 1 the cells beyond this
  // reach lose nothing.
  const float reach = _maxRadius + radius;
  const auto cellAt = [&](float way, int last) { return std::clamp(int(std::floor(way / _grid.CellSize)), 0, last); };
  const Vec2 low = centre - reach - _grid.OriginLocal, high = centre + reach - _grid.OriginLocal;
  for (int row = cellAt(low.y, _grid.Rows - 1); row <= cellAt(high.y, _grid.Rows - 1); ++row)
    for (int col = cellAt(low.x, _grid.Cols - 1); col <= cellAt(high.x, _grid.Cols - 1); ++col) {
      const int cell = col + row * _grid.Cols;
      // With a spacing scale of 1, a circle of radius 1 at distance 3 leaves a room of 2. Room is
      // only ever lowered.
      const float distance = glm::distance(_grid.CellToLocal(cell), centre), left = distance - _spacingScale * radius;
      if (distance > reach || _clear[cell] <= left) continue;
      _clear[cell] = left;
      if (_placeOfCell[cell] >= 0) SetLeaf(_placeOfCell[cell], left);
    }
}
void ClearanceField::SetLeaf(int place, float value) {
  size_t node = _tree.size() / 2 + size_t(place);
  _tree[node] = value;
  while (node > 1) {
    node /= 2;
    const float larger = std::max(_tree[2 * node], _tree[2 * node + 1]);
    // If the larger child is the same as before, nothing above can change.
    if (_tree[node] == larger) return;
    _tree[node] = larger;
  }
}

static int NearestInsideCell(const FillGrid& grid, Vec2 point) {
  if (const int own = grid.LocalToCell(point); own >= 0 && grid.Inside[own]) return own;
  int nearest = -1;
  float least = Infinity;
  for (int cell = 0; cell < grid.CellCount(); ++cell)
    if (const float distance = glm::distance(grid.CellToLocal(cell), point); grid.Inside[cell] && distance < least) {
      nearest = cell;
      least = distance;
    }
  return nearest;
}

std::vector<Vec2> FindCenterline(const FillGrid& grid, Vec2 from, Vec2 to, float centreBias, float simplifyTolerance) {
  if (!grid.Fits(grid.Clearance)) return {};
  const int source = NearestInsideCell(grid, from), sink = NearestInsideCell(grid, to);
  if (source < 0) return {};
  if (source == sink) return {from, to};
  const float widest = std::ranges::max(grid.Clearance);
  std::vector<float> distance(grid.Inside.size(), Infinity);
  std::vector<int> before(grid.Inside.size(), -1);
  Frontier frontier;
  distance[source] = 0;
  frontier.push({0, source});
  // Once the sink is first in the queue, its cheapest way is settled.
  while (!frontier.empty() && frontier.top().second != sink) {
    const auto [way, cell] = frontier.top();
    frontier.pop();
    if (way > distance[cell]) continue;
    grid.ForEachNeighbour(cell, [&, here = cell, covered = way](int next, float step) {
      if (!grid.Inside[next]) return;
      // Padding can leave a clearance of 0, so half a cell counts as the least room. With a widest
      // room of 2, a room of 0.5 and a bias of 2, a step costs 16 times its length.
      const float room = std::min(std::max(grid.Clearance[next], 0.5f * grid.CellSize), widest);
      const float effort = widest > 0 ? std::pow(widest / room, std::max(centreBias, 0.f)) : 1;
      if (covered + step * effort >= distance[next]) return;
      distance[next] = covered + step * effort;
      before[next] = here;
      frontier.push({distance[next], next});
    });
  }
  if (frontier.empty()) return {};
  std::vector<Vec2> points;
  for (int cell = sink; cell >= 0; cell = before[cell]) points.push_back(grid.CellToLocal(cell));
  std::ranges::reverse(points);
  points = SimplifyLine(points, simplifyTolerance);
  // Up to here the ends are centres of cells; the exact points replace them.
  points.front() = from;
  points.back() = to;
  return points;
}
}  // namespace game
