/*
 * Finds flat outlines of a mesh as seen from several sides, and a scale that fits them.
 * BakeSilhouettes takes the turns from GenerateOrientations and has TraceSilhouette draw the
 * turned mesh into a mask, follow its edge with TraceBoundary and thin the result out. RescueScale
 * works on the list that comes out of this.
 */
#include "Silhouette.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/physics2d/Outline.h"

using namespace engine;

namespace {
constexpr int Turns = 12, KeptTurns = 5;
constexpr int Resolution = 256;
constexpr float Padding = 0.05f, FinestTolerance = 0.01f;
constexpr size_t MostCorners = 16;
constexpr float UsualRadius = 0.53f, LargestRadius = 0.74f;  // of a circle with its area, and of one around it

// The sum is positive or negative depending on which way the outline runs, so its sign is dropped.
float AreaOf(const std::vector<Vec2>& outline) {
  float sum = 0;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    sum += a.x * b.y - b.x * a.y;
  }
  return std::abs(sum) / 2;
}

void FillTriangle(std::vector<char>& mask, const std::array<Vec2, 3>& p) {
  const auto side = [](Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
  // The range is cut to the mask, so parts of a triangle beyond it are left out rather than
  // written outside the array.
  const Vec2 low = glm::max(glm::floor(glm::min(p[0], glm::min(p[1], p[2]))), Vec2(0));
  const Vec2 high = glm::min(glm::ceil(glm::max(p[0], glm::max(p[1], p[2]))), Vec2(Resolution - 1));
  for (int y = int(low.y); y <= int(high.y); ++y)
    for (int x = int(low.x); x <= int(high.x); ++x) {
      const Vec2 at{float(x) + 0.5f, float(y) + 0.5f};
      const float a = side(p[0], p[1], at), b = side(p[1], p[2], at), c = side(p[2], p[0], at);
      // Either direction of the corners counts as inside, because triangles on the far side of the
      // mesh appear reversed.
      if ((a >= 0 && b >= 0 && c >= 0) || (a <= 0 && b <= 0 && c <= 0)) mask[size_t(y * Resolution + x)] = true;
    }
}
}  // namespace

std::vector<Quat> GenerateOrientations(int count) {
  // The unturned view comes first. The others spread over a sphere in a spiral from top to bottom,
  // and each turn brings the z axis to its point.
  std::vector<Quat> turns{Quat(1, 0, 0, 0)};
  for (int i = 1; i < count; ++i) {
    const float y = count < 2 ? 1 : 1 - 2 * float(i) / float(count - 1), r = std::sqrt(std::max(0.f, 1 - y * y));
    const float angle = 2.3999631f * float(i);  // the golden angle
    const Vec3 forward(0, 0, 1), to(std::cos(angle) * r, y, std::sin(angle) * r);
    const Vec3 axis = glm::cross(forward, to);
    // Where the point lies along the z axis the cross product gives no axis, so the turn is either
    // none or a half one.
    turns.push_back(glm::length(axis) < 1e-5f
                        ? (to.z > 0 ? Quat(1, 0, 0, 0) : glm::angleAxis(Pi, Vec3(0, 1, 0)))
                        : glm::angleAxis(std::acos(std::clamp(to.z, -1.f, 1.f)), glm::normalize(axis)));
  }
  return turns;
}

// Walks around the piece that holds the first set pixel, and leaves out holes and separate pieces.
// An empty mask gives no points, a lone pixel gives one.
std::vector<Vec2> TraceBoundary(const std::vector<char>& mask, int width) {
  static constexpr std::pair<int, int> around[] = {{1, 0},  {1, -1}, {0, -1}, {-1, -1},
                                                   {-1, 0}, {-1, 1}, {0, 1},  {1, 1}};
  const int height = int(mask.size()) / width;
  const auto isInside = [&](int x, int y) {
    return x >= 0 && y >= 0 && x < width && y < height && mask[size_t(y * width + x)];
  };
  const auto first = std::ranges::find(mask, true) - mask.begin();
  if (first == long(mask.size())) return {};
  const int startX = int(first) % width, startY = int(first) / width;
  std::vector<Vec2> boundary{{startX, startY}};
  // The first pixel in reading order has nothing to its left, so the walk can start as if it came
  // from there.
  int x = startX, y = startY, back = 4;  // the neighbour in `around` from which this pixel was entered
  // The limit ends the walk even if it never returns to its start.
  for (size_t steps = 0; steps < 8 * mask.size(); ++steps) {
    int next = 1;
    while (next <= 8 && !isInside(x + around[(back + next) % 8].first, y + around[(back + next) % 8].second)) ++next;
    if (next > 8) break;
    const auto [dx, dy] = around[(back + next) % 8];
    const auto [beforeX, beforeY] = around[(back + next - 1) % 8];
    x += dx;
    y += dy;
    if (x == startX && y == startY) break;
    // The last empty neighbour, seen from the new pixel, is where the next search begins. After a
    // step by (1, 0) with (1, 1) found empty before it, that is (0, 1).
    const std::pair entered{beforeX - dx, beforeY - dy};
    back = int(std::ranges::find(around, entered) - around) % 8;
    boundary.emplace_back(x, y);
  }
  return boundary;
}

std::vector<Vec2> TraceSilhouette(const Mesh& mesh, const Quat& turn) {
  std::vector<Vec2> corners;
  Vec2 low(1e9f), high(-1e9f);
  for (const Mesh::Vertex& vertex : mesh.Vertices) {
    // Dropping z after the turn is the projection.
    corners.emplace_back(turn * vertex.Position);
    low = glm::min(low, corners.back());
    high = glm::max(high, corners.back());
  }
  const float half = std::max(high.x - low.x, high.y - low.y) / 2 * (1 + Padding);
  // Also catches a mesh without vertices, for which half is negative.
  if (!(half > 0)) return {};
  const Vec2 centre = (low + high) / 2.f;
  const float pixel = 2 * half / Resolution;
  std::vector<char> mask(size_t(Resolution * Resolution));
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    const auto at = [&](size_t index) { return (corners[mesh.Indices[index]] - centre + half) / pixel; };
    FillTriangle(mask, {at(i), at(i + 1), at(i + 2)});
  }
  std::vector<Vec2> boundary = TraceBoundary(mask, Resolution);
  // Undoes the mapping into the mask; the added half leads to the middle of the pixel.
  for (Vec2& point : boundary) point = centre + (point + 0.5f) * pixel - half;
  std::vector<Vec2> outline = boundary;
  // Each try starts from the full boundary, so errors do not add up. The tolerance grows from 0.01
  // to 0.013, 0.0169 and so on until at most 16 corners remain.
  for (float tolerance = FinestTolerance; outline.size() > MostCorners; tolerance *= 1.3f)
    outline = SimplifyLine(boundary, tolerance);
  return outline.size() > 2 ? outline : std::vector<Vec2>();
}

std::vector<BakedSilhouette> BakeSilhouettes(const Mesh& mesh) {
  std::vector<BakedSilhouette> all;
  for (const Quat& turn : GenerateOrientations(Turns))
    if (auto outline = TraceSilhouette(mesh, turn); !outline.empty()) {
      // Has to be measured before the outline is moved away.
      const float area = AreaOf(outline);
      all.push_back({turn, std::move(outline), area});
    }
  if (all.empty()) return all;
  // The first entry keeps its place whatever its area, and the rest follow from large to small, so
  // the cut below drops the smallest.
  std::ranges::sort(all.begin() + 1, all.end(), std::greater(), &BakedSilhouette::Area);
  if (all.size() > KeptTurns) all.resize(KeptTurns);
  return all;
}

// Needs at least one silhouette. The largest area and the farthest corner, measured from the
// origin, each set a limit, and the smaller scale wins. An area like that of a circle of radius 1
// allows 0.53, but a corner at 1.6 lowers this to about 0.46.
float RescueScale(const std::vector<BakedSilhouette>& silhouettes) {
  float area = 0, radius = 0;
  for (const BakedSilhouette& side : silhouettes) {
    area = std::max(area, side.Area);
    for (const Vec2 corner : side.Path) radius = std::max(radius, glm::length(corner));
  }
  return std::min(UsualRadius / std::sqrt(area / Pi), LargestRadius / radius);
}
