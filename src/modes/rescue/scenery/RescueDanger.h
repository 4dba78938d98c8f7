#pragma once
#include <memory>
#include <string>
#include <vector>

#include "modes/rescue/layout/DangerChain.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace engine {
class Animator;
}

namespace game {
class RescueCharacterStrategy;

// Where a chasing danger creeps, and how.
struct RescueDangerConfig : Record {
  std::vector<Vec2> PathKnots;  // in the layout's units
  float Amplitude = 0.6f, Wavelength = 6;
  int Octaves = 2;
  bool HomogeneousSwerve = false;
  int Seed = 12345;
  float EndTaper = 3;
  float TailBoneLength = 0;  // as long as the one before it when it is 0
  bool EnableBodyLean = true;
  float TurnLean = 2, MaxLean = 55;       // degrees
  float ChaseMaxSpeed = 3.5f;             // units in a second
  float ChaseSlowT = 0.05f;               // so near to its goal it becomes slower
  float ChaseBufferT = 0.1f;              // so far before the wall it would stop at the end
  float StartVisibilityBuffer = 0;        // units beyond the first visible place of its route
  float Direction = -1;                   // below 0 it comes from the route's end
  float DangerAnimatorLowerLimit = 0.4f;  // how fast its legs go while it stands
  FIELDS(Record, PathKnots, Amplitude, Wavelength, Octaves, HomogeneousSwerve, Seed, EndTaper, TailBoneLength,
         EnableBodyLean, TurnLean, MaxLean, ChaseMaxSpeed, ChaseSlowT, ChaseBufferT, StartVisibilityBuffer, Direction,
         DangerAnimatorLowerLimit)
};

// A creature made of a head and a chain of joints, each of which hangs below the one before it.
class RescueDangerController : public Component {
 public:
  void SetAnimatorSpeed(float speed);
  void SetAllAnimatorsSpeed(float speed);
  void StopAnimators();

 private:
  friend class DangerPoser;
  Ref<SceneObject> _headPivot;
  std::vector<Ref<SceneObject>> _spineJoints, _spriteTransforms;
  Ref<engine::Animator> _dangerAnimator;  // its speed is that of the chase
  std::vector<Ref<engine::Animator>> _speedInvariantAnimators;
  FIELDS(Component, _headPivot, _spineJoints, _spriteTransforms, _dangerAnimator, _speedInvariantAnimators)
};

// Lays a creature along its route.
class DangerPoser {
 public:
  // Throws, with the reason, where it cannot be laid. `space` holds the route's knots.
  DangerPoser(RescueDangerController& rig, const RescueDangerConfig& config, const SceneObject& space);
  // With its head at that share of the route.
  void ApplyPose(float t);
  Vec2 HeadPosition(float t);
  // Of the place of the route that lies nearest.
  float ProjectToT(Vec2 point) const { return _route.NearestT(point); }
  float PathLength() const { return _route.Length(); }
  bool MovesForward() const { return _movesForward; }

 private:
  static CatmullRomPath RouteOf(const RescueDangerConfig& config, const SceneObject& space);
  static std::vector<DangerChainSolver::Bone> BonesOf(const RescueDangerController& rig,
                                                      const RescueDangerConfig& config);

  const Ref<RescueDangerController> _rig;
  const RescueDangerConfig _config;
  const bool _movesForward;
  const CatmullRomPath _route;
  const std::vector<DangerChainSolver::Bone> _bones;
  const DangerChainSolver _solver;
  DangerChainSolver::Pose _pose;
  std::vector<Quat> _restRotations;  // of its pictures
};

// How a chasing danger comes nearer while the time runs out.
struct DangerChase {
  // From its start to a little before the wall.
  static float TargetT(float startT, float wallT, float bufferT, bool movesForward, float timeProgress);
  struct Step {
    float T, SpeedRatio;
  };
  static Step Advance(float t, float targetT, const RescueDangerConfig& config, float routeLength, float seconds);
};

// What threatens the captive: it only looks dangerous, for the clock decides.
class RescueDangerStrategy {
 public:
  // Null where the level has none, or none that fits.
  static std::unique_ptr<RescueDangerStrategy> Create(RescueLevelLayoutType type, int dangerType,
                                                      const RescueCharacterStrategy* character);
  virtual ~RescueDangerStrategy() = default;
  // Once a frame while the level is played.
  virtual void LateTick() {}
  virtual void SetAnimationSpeed(float speed) = 0;
  virtual void OnLevelLost() {}
};
}  // namespace game
