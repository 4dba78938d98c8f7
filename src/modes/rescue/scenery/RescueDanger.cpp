/*
 * Spawns what threatens the captive and moves it: a creature that creeps along a curved route, or
 * one that stands still. Create looks up the danger's number in the layout's table, spawns the
 * creature under the session's scope object and wraps it in a strategy. For a chaser, each
 * LateTick turns the wall's place and the elapsed time into a goal, DangerChase limits the step
 * towards it, and DangerPoser bends head, joints and sprites to fit. Places on the route are
 * shares of its length from 0 to 1, and the wall's own T belongs to another path, so it is
 * projected before use.
 */
#include "modes/rescue/scenery/RescueDanger.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/play/RescueGameTimerService.h"
#include "modes/rescue/scenery/RescueCharacterStrategy.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(RescueDangerController);

void RescueDangerController::SetAnimatorSpeed(float speed) {
  if (_dangerAnimator) _dangerAnimator->SetSpeed(speed);
}
void RescueDangerController::SetAllAnimatorsSpeed(float speed) {
  SetAnimatorSpeed(speed);
  for (const auto& animator : _speedInvariantAnimators) animator->SetSpeed(speed);
}
// A pause sets the speed to 0, which the next resume undoes. Here the animators are disabled
// instead, and nothing in this class enables them again.
void RescueDangerController::StopAnimators() {
  if (_dangerAnimator) _dangerAnimator->SetEnabled(false);
  for (const auto& animator : _speedInvariantAnimators) animator->SetEnabled(false);
}

static constexpr float NoLength = 1e-4f;

CatmullRomPath DangerPoser::RouteOf(const RescueDangerConfig& config, const SceneObject& space) {
  // A failed check throws its reason out of the constructor. Create catches it, logs it and goes
  // on without a strategy.
  Assert(config.PathKnots.size() > 1, "its route has fewer than two knots");
  Assert(RescueLevelLayoutData::IsNear(config.PathKnots), "its route leads too far away");
  std::vector<Vec2> knots;
  // The knots become world positions here, so the route's length, the chase speed and the bones
  // measured below share one unit.
  for (const Vec2 knot : config.PathKnots) knots.emplace_back(space.ToWorld({knot, 0}));
  CatmullRomPath route(knots);
  // FindStart and DangerChase divide by this length.
  Assert(route.Length() > NoLength, "its route has no length");
  return route;
}
std::vector<DangerChainSolver::Bone> DangerPoser::BonesOf(const RescueDangerController& rig,
                                                          const RescueDangerConfig& config) {
  Assert(rig._headPivot && !rig._spineJoints.empty(), "it has no head or no joints");
  std::vector<DangerChainSolver::Bone> bones;
  const SceneObject* before = rig._headPivot.Get();
  for (const auto& joint : rig._spineJoints) {
    // ApplyPose writes local angles, which add up from parent to child. A joint that hung
    // elsewhere would not turn with the bones before it.
    Assert(joint->Parent() == before, joint->Name() + " does not hang below " + before->Name());
    const Vec3 at = joint->LocalPosition();
    // The length is taken between world positions, so scale counts, and is kept above zero. The
    // rest angle comes from the joint's offset in its parent's space: an offset of (0, -2) gives
    // -90 degrees.
    bones.push_back({std::max(glm::distance(Vec2(before->Position()), Vec2(joint->Position())), NoLength),
                     glm::degrees(std::atan2(at.y, at.x))});
    before = joint.Get();
  }
  // The last joint has no joint after it to measure, so its bone is added here. Three joints thus
  // give four bones, and bone 0 runs from the head to the first joint.
  bones.push_back(
      {config.TailBoneLength > NoLength ? config.TailBoneLength : bones.back().Length, bones.back().RestAngle});
  return bones;
}

DangerPoser::DangerPoser(RescueDangerController& rig, const RescueDangerConfig& config, const SceneObject& space)
    : _rig(&rig),
      _config(config),
      _movesForward(config.Direction >= 0),
      _route(RouteOf(config, space)),
      _bones(BonesOf(rig, config)),
      _solver(_route,
              DangerSwerve({.Amplitude = config.Amplitude,
                            .Wavelength = config.Wavelength,
                            .Octaves = config.Octaves,
                            .IsEven = config.HomogeneousSwerve,
                            .Seed = config.Seed,
                            .EndTaper = config.EndTaper},
                           _route.Length()),
              _bones) {
  // Taken before the first ApplyPose, so that each lean starts from the rest rotation and does not
  // pile up from frame to frame.
  for (const auto& sprite : rig._spriteTransforms) _restRotations.push_back(sprite->LocalRotation());
}

// Solves the whole chain, not only the head, and leaves the result in _pose. FindStart uses it as
// a probe, so _pose then holds the last sample until ApplyPose solves again.
Vec2 DangerPoser::HeadPosition(float t) {
  _solver.Solve(t * _route.Length(), _movesForward, _pose);
  return _pose.HeadPosition;
}
void DangerPoser::ApplyPose(float t) {
  SceneObject& head = *_rig->_headPivot;
  head.SetPose({HeadPosition(t), head.Position().z}, FromEuler({0, 0, _pose.HeadAngle}));
  // Entry 0 of the angles belongs to the bone that starts at the head, so joint i takes entry i +
  // 1.
  for (size_t i = 0; i < _rig->_spineJoints.size(); ++i)
    _rig->_spineJoints[i]->SetLocalEuler({0, 0, _pose.LocalAngles[i + 1]});
  if (!_config.EnableBodyLean) return;
  // If the rig has more sprites than bones, the extra ones keep their rest rotation.
  for (size_t i = 0; i < std::min(_restRotations.size(), _bones.size()); ++i) {
    const float along = glm::radians(_bones[i].RestAngle);
    // One axis lies along the resting bone, the other square to it in the plane. A rest angle of
    // -90 degrees gives (0, -1) and (1, 0).
    const Vec3 roll(std::cos(along), std::sin(along), 0), shear(-roll.y, roll.x, 0);
    const float lean = DangerLean::LeanAt(_pose.LocalAngles, int(i), _config.TurnLean, _config.MaxLean),
                twist = DangerLean::Twist(_pose.LocalAngles, int(i), _config.TurnLean, _config.MaxLean);
    _rig->_spriteTransforms[i]->SetLocalRotation(_restRotations[i] * glm::angleAxis(glm::radians(lean), roll) *
                                                 glm::angleAxis(glm::radians(twist), shear));
  }
}

// The goal slides from the start to the buffered wall place as time runs out. Coming from the
// route's end with start 0.9, wall 0.3 and buffer 0.1, the last goal is 0.4, and at half time it
// is 0.65. The min or max keeps the goal from falling behind the start when the wall projects
// beyond it.
float DangerChase::TargetT(float startT, float wallT, float bufferT, bool movesForward, float timeProgress) {
  const float before = Clamp01(wallT + bufferT);
  return Lerp(startT, movesForward ? std::max(startT, before) : std::min(startT, before), Clamp01(timeProgress));
}
DangerChase::Step DangerChase::Advance(float t, float targetT, const RescueDangerConfig& config, float routeLength,
                                       float seconds) {
  constexpr float arrived = 1e-5f, longestFrame = 0.1f;
  // After a long stall the danger moves as if 0.1 seconds had passed, so it does not leap.
  seconds = std::min(seconds, longestFrame);
  if (routeLength <= 0 || seconds <= 0 || std::abs(targetT - t) < arrived) return {t, 0};
  const float fastest = config.ChaseMaxSpeed / routeLength, most = seconds * fastest;
  // Covers a share of the remaining way that depends on elapsed time, capped at top speed. With
  // speed 3.5, length 35, ChaseSlowT 0.05 and 0.1 seconds, the cap is 0.01 and the share about
  // 0.18. A gap of 0.2 moves the full 0.01 with ratio 1; a gap of 0.02 moves about 0.0036 with
  // ratio 0.36.
  const float share = 1 - std::exp(-fastest / std::max(config.ChaseSlowT, 1e-4f) * seconds);
  const float move = std::clamp((targetT - t) * share, -most, most);
  return {Clamp01(t + move), std::abs(move / most)};
}

namespace {
SceneObject& LayoutRoot() {
  return RescueLevelLayoutBuilder::Instance().LayoutRoot();
}

// A danger that creeps along its route, and is at the wall when the time is up.
class Chaser final : public RescueDangerStrategy {
 public:
  Chaser(RescueDangerController& creature, const RescueDangerConfig& config, const RescueCharacterStrategy& character)
      : _creature(&creature), _character(character), _config(config), _poser(creature, config, LayoutRoot()) {
    // The search needs the finished _poser. Posing at once puts the creature in place before the
    // first LateTick.
    _startT = _t = FindStart();
    _poser.ApplyPose(_t);
  }
  void LateTick() override {
    const RescuePathArea& area = RescueLevelLayoutBuilder::Instance().PathArea();
    const float wallT = area.HasData() ? _poser.ProjectToT(area.Path().GetPosition(_character.WallT())) : 0;
    const float target = DangerChase::TargetT(_startT, wallT, _config.ChaseBufferT, _poser.MovesForward(),
                                              RescueGameTimerService::Instance().GetTimeProgress());
    const auto [t, speedRatio] =
        DangerChase::Advance(_t, target, _config, _poser.PathLength(), Clock::Instance().FrameTime());
    _t = t;
    // With a lower limit of 0.4 and a ratio of 0.36, the animator runs at about 0.62, so the legs
    // slow down near the goal without stopping.
    _creature->SetAnimatorSpeed(Lerp(_config.DangerAnimatorLowerLimit, 1.f, Clamp01(speedRatio)));
    _poser.ApplyPose(_t);
  }
  // For the chase's animator this speed lasts only until the next LateTick, which sets it from the
  // chase again.
  void SetAnimationSpeed(float speed) override { _creature->SetAllAnimatorsSpeed(speed); }
  void OnLevelLost() override { _creature->StopAnimators(); }

 private:
  // The danger begins where its route comes onto the screen, so that it just peeps in.
  float FindStart() {
    constexpr float searchStep = 0.25f;
    constexpr int mostSamples = 512;
    const Rect screen = CameraService::Instance().GetScreenRect(false);
    // A route of 30 units gets 120 samples. Beyond 128 units the cap makes the steps longer, and
    // the lower bound of 1 keeps the division below valid.
    const int samples = std::max(std::min(int(std::ceil(_poser.PathLength() / searchStep)), mostSamples), 1);
    // Searches from t = 1 downwards, so the visible place nearest the route's end wins. The buffer
    // then raises t: 1.5 units on a route of 30 add 0.05.
    for (int i = samples; i >= 0; --i)
      if (const float t = float(i) / float(samples); screen.Contains(_poser.HeadPosition(t)))
        return Clamp01(t + _config.StartVisibilityBuffer / _poser.PathLength());
    LogManager::LogWarning(LogTag::RescueLevel, "[RescueDanger] No point along '{}'s route is on screen",
                           _creature->Object().Name());
    return _poser.MovesForward() ? 0 : 1;
  }

  const Ref<RescueDangerController> _creature;
  // Only a reference, so the character strategy has to outlive this danger.
  const RescueCharacterStrategy& _character;
  const RescueDangerConfig _config;
  DangerPoser _poser;
  float _startT, _t;
};

// A danger that only stands there.
class Bystander final : public RescueDangerStrategy {
 public:
  explicit Bystander(SceneObject& creature) : _creature(&creature) {}
  void SetAnimationSpeed(float speed) override {
    for (Animator* animator : _creature->GetAllInTree<Animator>()) animator->SetSpeed(speed);
  }

 private:
  const Ref<SceneObject> _creature;
};

// The dangers of a layout, by the number in level files: the file Rescue<layout>/Dangers.
struct DangerTable : Record {
  struct Danger : Record {
    int DangerType = 0;
    std::string Protoform;
    FIELDS(Record, DangerType, Protoform)
  };
  struct Chasing : Danger {
    RescueDangerConfig DangerConfig;
    FIELDS(Danger, DangerConfig)
  };
  struct Standing : Danger {
    Vec2 StaticPosition{0};
    FIELDS(Danger, StaticPosition)
  };
  std::vector<Chasing> DangerData;
  std::vector<Standing> StaticDangerData;
  FIELDS(Record, DangerData, StaticDangerData)
};
}  // namespace

std::unique_ptr<RescueDangerStrategy> RescueDangerStrategy::Create(RescueLevelLayoutType type, int dangerType,
                                                                   const RescueCharacterStrategy* character) {
  if (dangerType < 1) return nullptr;
  const std::string layout = RescueLevelDataUtils::NameOf(type);
  const auto table = ReadRecordFile<DangerTable>(RescueLevelDataUtils::FolderOf(type) + "/Dangers");
  const auto find = [&](const auto& dangers) {
    // Both lists hold types derived from Danger, so one projection serves both. The result points
    // into the table, which must stay alive while it is used; the first entry with the number
    // wins.
    const auto found = std::ranges::find(dangers, dangerType, &DangerTable::Danger::DangerType);
    return found == dangers.end() ? nullptr : &*found;
  };
  const auto* chasing = table ? find(table->DangerData) : nullptr;
  const auto* standing = table ? find(table->StaticDangerData) : nullptr;
  auto& session = ScopeManager::Instance().GetServiceScope(ServiceScopeType::RescueLevelSessionScope)->ScopeObject();
  // If both lists have the number, the chasing entry is taken.
  if (chasing) {
    // Checked before anything is spawned, so a refused chaser leaves no creature in the scene.
    if (!character || !character->DrivesWallProgress()) {
      LogManager::LogWarning(
          LogTag::RescueLevel,
          "[RescueDanger] This level resolved a danger protoform, but its {} layout has no pushing "
          "wall, so the danger would have nothing bounding its walk. It will not spawn. Either clear "
          "the level's danger type or give it a wall.",
          layout);
      return nullptr;
    }
    // The creature is spawned before its rig and route are checked. If they fail, it stays in the
    // scene but gets no strategy, so nothing here moves it.
    auto& creature = Instantiate<RescueDangerController>(chasing->Protoform, &session);
    try {
      return std::make_unique<Chaser>(creature, chasing->DangerConfig, *character);
    } catch (const std::exception& reason) {
      LogManager::LogError(LogTag::RescueLevel,
                           "[RescueDanger] '{}' is not drivable, so it will not move this level: {}",
                           creature.Object().Name(), reason.what());
      return nullptr;
    }
  }
  if (standing) {
    SceneObject& creature = Instantiate(standing->Protoform, &session);
    // The table gives x and y in the layout's units; the depth is the spawned creature's own.
    creature.SetPosition(LayoutRoot().ToWorld({standing->StaticPosition, creature.LocalPosition().z}));
    return std::make_unique<Bystander>(creature);
  }
  LogManager::LogError(LogTag::RescueLevel, "Couldn't find a protoform for danger type {} in the data holder!",
                       dangerType);
  return nullptr;
}
}  // namespace game
