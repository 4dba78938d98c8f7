#pragma once
#include <cstdint>
#include <vector>

#include "modes/rescue/layout/CatmullRom.h"

namespace game {
// How a creeping danger sways to both sides of its route: smooth, never quite the same, and not at all at both ends.
class DangerSwerve {
 public:
  struct Shape {
    float Amplitude = 0.6f, Wavelength = 6;
    int Octaves = 2;      // each half as long and half as strong as the one before; at most 6
    bool IsEven = false;  // plain waves
    int Seed = 12345;
    float EndTaper = 3;  // length over which it fades at both ends
  };
  DangerSwerve(const Shape& shape, float pathLength);
  // How far to the left of the route it sways, at that distance along the route.
  float Evaluate(float way) const;

 private:
  struct Octave {
    float Wavelength, Weight;
    float Phase;               // of a plain wave
    std::vector<float> Table;  // random values through which an uneven wave goes
  };
  const Shape _shape;
  const float _pathLength;
  std::vector<Octave> _octaves;
};

// Lays a chain of stiff pieces along a route, so that each keeps its length.
class DangerChainSolver {
 public:
  struct Bone {
    float Length;
    float RestAngle;  // degrees, in which it leaves the joint before it
  };
  struct Pose {
    Vec2 HeadPosition{0};
    float HeadAngle = 0;
    // By how much each joint turns from its rest; the first one is the head's and stays 0.
    std::vector<float> LocalAngles;
    std::vector<Vec2> JointPositions;  // from the head to the tail's end
  };
  DangerChainSolver(CatmullRomPath path, DangerSwerve swerve, std::vector<Bone> bones);
  // Lays the chain with its head at that distance along the route, and the body behind it. A pose that is used again
  // needs no new memory.
  void Solve(float headWay, bool movesForward, Pose& pose) const;

 private:
  Vec2 Curve(float way) const;
  float ChordWalk(float from, float trail, Vec2 anchor, float radius) const;

  const CatmullRomPath _path;
  const DangerSwerve _swerve;
  const std::vector<Bone> _bones;
};

// How far a piece of the body leans into a turn, and is twisted against the one before it, in degrees.
struct DangerLean {
  static float Lean(float turn, float turnLean, float maxLean);
  static float LeanAt(const std::vector<float>& localAngles, int joint, float turnLean, float maxLean);
  static float Twist(const std::vector<float>& localAngles, int joint, float turnLean, float maxLean);
};
}  // namespace game
