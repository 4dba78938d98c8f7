/*
 * Computes how a chain of stiff pieces lies along a route that sways. DangerSwerve adds up waves
 * into a sideways offset; DangerChainSolver adds it to the path and lays piece after piece from
 * the head backwards, each starting where the one before it really ended. DangerLean works on
 * joint angles such as those in a pose and turns them into leaning and twisting. Evaluate and
 * Solve keep nothing between calls, so the same distance gives the same pose.
 */
#include "modes/rescue/layout/DangerChain.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "foundation/helpers/TarvoXorShiftRandom.h"

namespace game {
namespace {
constexpr int BracketSteps = 16, BisectIterations = 12;
constexpr int MostOctaves = 6, TableSlack = 8;
constexpr uint32_t SeedStep = 8191;
constexpr float LongestTable = 10'000;  // a longer route repeats the table
constexpr float LookaheadChunks = 0.75f, NoLean = 1e-4f;

float Smoothstep(float x) {
  const float t = Clamp01(x);
  return t * t * (3 - 2 * t);
}
float Smootherstep(float x) {
  const float t = Clamp01(x);
  return t * t * t * (t * (t * 6 - 15) + 10);
}
// From -180 to below 180.
float WrapDegrees(float angle) {
  return angle - 360 * std::floor((angle + 180) / 360);
}
float AngleOf(Vec2 way) {
  return glm::dot(way, way) > 1e-12f ? glm::degrees(std::atan2(way.y, way.x)) : 0;
}
float SampleTable(const std::vector<float>& table, float x) {
  const auto size = long(table.size()), first = long(std::floor(x));
  const auto at = [&](long i) { return table[size_t(((i % size) + size) % size)]; };
  return at(first) + Smootherstep(x - std::floor(x)) * (at(first + 1) - at(first));
}
}  // namespace

DangerSwerve::DangerSwerve(const Shape& shape, float pathLength)
    : _shape(shape), _pathLength(std::max(pathLength, 1e-4f)) {
  float total = 0;
  for (int i = 0; i < std::clamp(shape.Octaves, 1, MostOctaves); ++i) {
    const auto frequency = float(1 << i);
    Octave octave{std::max(shape.Wavelength, 1e-3f) / frequency, 1 / frequency, 0, {}};
    TarvoXorShiftRandom random(int(uint32_t(shape.Seed) + SeedStep * uint32_t(i)));
    // The phase is drawn before the table, even where it isn't used; another order would change
    // the sway that belongs to a seed.
    octave.Phase = float(random.NextDouble());
    const int size = std::max(int(std::ceil(std::min(_pathLength / octave.Wavelength, LongestTable))) + TableSlack, 4);
    if (!shape.IsEven)
      for (int k = 0; k < size; ++k) octave.Table.push_back(2 * float(random.NextDouble()) - 1);
    total += octave.Weight;
    _octaves.push_back(std::move(octave));
  }
  // The weights now add up to 1: two octaves of 1 and 0.5 become 2/3 and 1/3.
  for (Octave& octave : _octaves) octave.Weight /= total;
}
float DangerSwerve::Evaluate(float way) const {
  const float end = std::max(_shape.EndTaper, 1e-4f);
  // Both ends take part, so a route shorter than two tapers never reaches the full amplitude.
  // Beyond the ends the factor is 0.
  const float taper = Smoothstep(way / end) * Smoothstep((_pathLength - way) / end);
  if (taper <= 0) return 0;
  float sum = 0;
  for (const Octave& octave : _octaves) {
    const float x = way / octave.Wavelength;
    sum += octave.Weight * (_shape.IsEven ? std::sin(2 * Pi * (x + octave.Phase)) : SampleTable(octave.Table, x));
  }
  return _shape.Amplitude * taper * sum;
}

DangerChainSolver::DangerChainSolver(CatmullRomPath path, DangerSwerve swerve, std::vector<Bone> bones)
    : _path(std::move(path)), _swerve(std::move(swerve)), _bones(std::move(bones)) {}

// Beyond its ends the route goes straight on.
Vec2 DangerChainSolver::Curve(float way) const {
  const float length = _path.Length(), inside = std::clamp(way, 0.f, length);
  const auto frame = _path.GetFrame(length > 0 ? inside / length : 0);
  return frame.Position + (way - inside) * frame.Tangent + _swerve.Evaluate(way) * frame.Normal;
}

// Walks along the route, in the direction of `trail`, to the point that lies exactly `radius` from the anchor.
float DangerChainSolver::ChordWalk(float from, float trail, Vec2 anchor, float radius) const {
  const auto isInside = [&](float way) { return glm::distance(Curve(way), anchor) < radius; };
  if (!isInside(from)) return from;
  const float step = 0.25f * radius * trail;
  float inside = from, outside = from;
  // Looks up to 16 quarters of the radius ahead, so 4 radii, for the first step that leaves the
  // circle.
  for (int i = 1; i <= BracketSteps; ++i) {
    outside = from + float(i) * step;
    if (!isInside(outside)) break;
    inside = outside;
  }
  if (inside == outside) return outside;  // the route is folded too tightly
  // Twelve halvings of a quarter radius leave less than a ten-thousandth of the radius.
  for (int i = 0; i < BisectIterations; ++i) {
    const float middle = (inside + outside) / 2;
    (isInside(middle) ? inside : outside) = middle;
  }
  return (inside + outside) / 2;
}

void DangerChainSolver::Solve(float headWay, bool movesForward, Pose& pose) const {
  pose.LocalAngles.clear();
  pose.JointPositions.clear();
  Vec2 anchor = pose.HeadPosition = Curve(headWay);
  pose.JointPositions.push_back(anchor);
  float way = headWay, turnedBy = 0;  // so far, from the angles at rest
  for (size_t i = 0; i < _bones.size(); ++i) {
    const auto [length, restAngle] = _bones[i];
    way = ChordWalk(way, movesForward ? -1.f : 1.f, anchor, length);
    // Only the part of the turn that the joints before haven't made yet. With both rest angles 180
    // and pieces pointing to 190 and 200 degrees, the head turns by 10 and the next joint by
    // another 10.
    const float turn = WrapDegrees(AngleOf(Curve(way) - anchor) - restAngle - turnedBy);
    if (i == 0) pose.HeadAngle = turn;
    pose.LocalAngles.push_back(i == 0 ? 0 : turn);
    turnedBy += turn;
    const float angle = glm::radians(restAngle + turnedBy);
    // Steps by the exact length rather than to the found point, so that errors of the search don't
    // stretch the piece.
    anchor += length * Vec2(std::cos(angle), std::sin(angle));
    pose.JointPositions.push_back(anchor);
  }
}

float DangerLean::Lean(float turn, float turnLean, float maxLean) {
  // Small turns lean nearly in proportion, large ones approach `maxLean`: with a limit of 20 and
  // `turnLean` 1, a turn of 10 leans 9.2 and one of 100 almost 20.
  return maxLean <= NoLean ? 0 : std::tanh(turn * turnLean / maxLean) * maxLean;
}
// The body leans a little before it turns.
float DangerLean::LeanAt(const std::vector<float>& localAngles, int joint, float turnLean, float maxLean) {
  const int last = int(localAngles.size()) - 1;
  if (last <= 0) return 0;
  // In a long enough chain, joint 3 reads place 2.25: three quarters of angle 2 and one quarter of
  // angle 3. Angle 0 is left out, as it is the head's.
  const float place = float(joint) - LookaheadChunks;
  const int before = std::clamp(int(std::floor(place)), 1, last), after = std::min(before + 1, last);
  const float turn = Lerp(localAngles[size_t(before)], localAngles[size_t(after)], place - float(before));
  return Lean(turn, turnLean, maxLean);
}
float DangerLean::Twist(const std::vector<float>& localAngles, int joint, float turnLean, float maxLean) {
  if (joint < 1) return 0;
  // The difference can come near twice `maxLean`, so it is limited once more.
  const float change =
      LeanAt(localAngles, joint, turnLean, maxLean) - LeanAt(localAngles, joint - 1, turnLean, maxLean);
  return Lean(change, 1, maxLean);
}
}  // namespace game
