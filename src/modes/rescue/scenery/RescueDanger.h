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
  float TailBoneLength = 0;  // 0 makes it as long as the bone before it
  bool EnableBodyLean = true;
  float TurnLean = 2, MaxLean = 55;       // degrees
  float ChaseMaxSpeed = 3.5f;             // units in a second
  float ChaseSlowT = 0.05f;               // share of the route before its goal on which it slows down
  float ChaseBufferT = 0.1f;              // share of the route that it keeps from the wall at the end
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
  // Throws, with the reason, if the creature or its route cannot be used. `space` has the units of the route's knots.
  DangerPoser(RescueDangerController& rig, const RescueDangerConfig& config, const SceneObject& space);
  // Lays the creature with its head at that share of the route.
  void ApplyPose(float t);
  Vec2 HeadPosition(float t);
  // The share of the route at which it comes nearest to the point.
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
  std::vector<Quat> _restRotations;  // of the rig's _spriteTransforms
};

// How a chasing danger comes nearer while the time runs out.
struct DangerChase {
  // Where the danger should be by now, on its way from its start to a little before the wall.
  static float TargetT(float startT, float wallT, float bufferT, bool movesForward, float timeProgress);
  struct Step {
    float T, SpeedRatio;
  };
  static Step Advance(float t, float targetT, const RescueDangerConfig& config, float routeLength, float seconds);
};

// What threatens the captive. It only looks dangerous: the level is lost when the time is up.
class RescueDangerStrategy {
 public:
  // Null if the level has no danger, or none that fits.
  static std::unique_ptr<RescueDangerStrategy> Create(RescueLevelLayoutType type, int dangerType,
                                                      const RescueCharacterStrategy* character);
  virtual ~RescueDangerStrategy() = default;
  // Once a frame while the level is played.
  virtual void LateTick() {}
  virtual void SetAnimationSpeed(float speed) = 0;
  virtual void OnLevelLost() {}
};
}  // namespace game
