#pragma once
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace game {
// A smooth curve through all its knots, which neither loops nor overshoots where they lie unevenly.
struct CatmullRom {
  // `subdivisions` is the number of pieces between two knots.
  static std::vector<Vec2> SamplePolyline(const std::vector<Vec2>& knots, int subdivisions);
};

// A curve of this kind to walk along: `t` runs from 0 at the first knot to 1 at the last one, evenly by length.
class CatmullRomPath {
 public:
  static constexpr int Subdivisions = 16;
  struct Frame {
    Vec2 Position{0}, Tangent{1, 0}, Normal{0, 1};  // the normal points to the left
  };

  CatmullRomPath() = default;
  explicit CatmullRomPath(const std::vector<Vec2>& knots, int subdivisionsPerSegment = Subdivisions);

  bool IsValid() const { return _points.size() > 1; }
  float Length() const { return _cumulative.empty() ? 0 : _cumulative.back(); }
  const std::vector<Vec2>& Points() const { return _points; }
  // How far along the way the point Points()[index] lies, from 0 to 1.
  float ShareAt(size_t index) const;

  Vec2 GetPosition(float t) const;
  Vec2 GetTangent(float t) const { return GetFrame(t).Tangent; }
  Vec2 GetNormal(float t) const { return GetFrame(t).Normal; }
  Frame GetFrame(float t) const;
  // The `t` of the nearest sampled point.
  float NearestT(Vec2 point) const;

 private:
  std::pair<size_t, float> Locate(float t) const;
  Vec2 Direction(size_t segment, Vec2 otherwise) const;

  std::vector<Vec2> _points;
  std::vector<float> _cumulative;  // the way to each point
};
}  // namespace game
