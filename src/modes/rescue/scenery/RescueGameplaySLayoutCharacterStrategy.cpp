/*
 * Drives a wall along a curved path by steady pushes, broken by two jumps whose course is read
 * from curves. In each playing step CanPushWall decides whether the wall may move, NextWallT gives
 * its new place, and the body, the consumed area and the pile's physics follow from that. _wallT
 * falls from 1 towards 0, and _jump counts the finished jumps and so picks the next curve and
 * trigger. During a jump and after a win the captive hangs below the wall's object instead of its
 * body.
 */
#include "modes/rescue/scenery/RescueGameplaySLayoutCharacterStrategy.h"

#include <algorithm>
#include <map>

#include "engine/animation/Animator.h"
#include "engine/core/StackMemory.h"
#include "engine/physics/Physics.h"
#include "engine/tweens/Curve.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueItemSpawnerService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/play/RescueMatchService.h"

namespace game {
namespace {
// The wall's place on its path during each jump, by time. A key has the same slope on both sides.
struct JumpKey {
  // WallT is a share of the path, and Slope is its change per second, so negative values move the
  // wall forward.
  float Time, WallT, Slope;
};
// Leads from about 0.88 to 0.65 in 2.1 seconds. It is not monotonic: between 0.53 and 0.77 seconds
// the wall goes back from 0.771 to 0.792.
constexpr JumpKey FirstJump[] = {
    {0, 0.879704f, -0.009036f},         {0.116667f, 0.87865f, -0.003085f},  {0.2f, 0.878889f, -0.004072f},
    {0.266667f, 0.878155f, -0.111574f}, {0.366667f, 0.856941f, -0.306173f}, {0.45f, 0.82359f, -0.585263f},
    {0.5f, 0.785073f, -0.59749f},       {0.533333f, 0.770918f, -0.166246f}, {0.766667f, 0.792425f, -0.081704f},
    {0.933333f, 0.749828f, -0.186069f}, {1.05f, 0.73623f, -0.076934f},      {1.133333f, 0.733121f, -0.010117f},
    {1.216667f, 0.734544f, 0.01781f},   {1.333333f, 0.736707f, -0.039764f}, {1.466667f, 0.72363f, -0.175086f},
    {1.483333f, 0.719429f, -0.311904f}, {1.633333f, 0.663672f, -0.219135f}, {1.716667f, 0.658126f, -0.051854f},
    {1.85f, 0.653172f, -0.026328f},     {2.016667f, 0.650588f, -0.009846f}, {2.1f, 0.650239f, -0.004186f}};
constexpr JumpKey SecondJump[] = {{0, 0.496763f, -0.009019f},         {0.116667f, 0.49571f, -0.00309f},
                                  {0.2f, 0.495947f, -0.005976f},      {0.266667f, 0.494961f, -0.105948f},
                                  {0.366667f, 0.475251f, -0.320747f}, {0.45f, 0.438218f, -0.645174f},
                                  {0.5f, 0.39592f, -0.640876f},       {0.533333f, 0.381393f, -0.168795f},
                                  {0.766667f, 0.404307f, -0.081133f}, {0.933333f, 0.360897f, -0.186102f},
                                  {1.05f, 0.347861f, -0.074953f},     {1.133333f, 0.344679f, -0.011745f},
                                  {1.216667f, 0.345903f, 0.016519f},  {1.333333f, 0.348045f, -0.037033f},
                                  {1.483333f, 0.334182f, -0.243432f}, {1.633333f, 0.275015f, -0.224733f},
                                  {1.716667f, 0.270429f, -0.073101f}, {1.85f, 0.258273f, -0.020062f},
                                  {2.016667f, 0.266781f, 0.025527f},  {2.1f, 0.266781f, 0}};
Curve CurveOf(std::span<const JumpKey> jump) {
  std::vector<Curve::Key> keys;
  for (const auto& [time, wallT, slope] : jump) keys.push_back({time, wallT, slope, slope});
  return Curve(std::move(keys));
}
// Jumps and JumpTriggers are both indexed by _jump, so their entries must stay in the same order.
const Curve Jumps[] = {CurveOf(FirstJump), CurveOf(SecondJump)};
constexpr const char* JumpTriggers[] = {"Jump_0", "Jump_1"};
// Seconds of a jump between which the wall comes down, and breaks the rocks below it.
constexpr float BreaksFrom = 45 / 60.f, BreaksUntil = 70 / 60.f;
constexpr float JumpRockSpareChance = 0.85f;
constexpr int JumpRockSpareLimit = 4;

const RescuePathArea& PathArea() {
  return RescueLevelLayoutBuilder::Instance().PathArea();
}
FlatPose WallPose(float t) {
  const auto frame = PathArea().Path().GetFrame(t);
  // The wall turns with the path: a tangent of (0, -1) gives -90 degrees.
  return {frame.Position, glm::degrees(std::atan2(frame.Tangent.y, frame.Tangent.x))};
}
// The pile may fall into the place that the wall has left.
void WakePhysics() {
  auto& physics = RescueGameplayPhysicsService::Instance();
  physics.StartPhysics();
  physics.StopPhysicsAfterWait();
}
}  // namespace

RescueGameplaySLayoutCharacterStrategy::RescueGameplaySLayoutCharacterStrategy(RescueGameplayWallController& wall,
                                                                               const RescueLevelWallPushConfig& push)
    : RescueCharacterStrategy(wall),
      _push(push),
      _standsAt(Character().Object().LocalPosition()),
      _standsTurned(Character().Object().LocalRotation()),
      _wholeArea(PathArea().AreaBetween(0, 1)),
      _rockBreaker(wall, JumpRockSpareChance, JumpRockSpareLimit) {
  const auto [position, angle] = WallPose(_wallT);
  Body().SetPosition({position, Body().Position().z});
  Body().SetEuler({0, 0, angle});
  Character().Animator().Play("Idle");
}

void RescueGameplaySLayoutCharacterStrategy::OnPlayingPhysicsTick() {
  // Nothing below runs once the lose animation has begun, so the wall stays where it was.
  if (_loseStarted || !PathArea().HasData() || RescueGameplayPhysicsService::Instance().IsPhysicsLocked()) return;
  // Kept for the next step, where HasRoomToPush asks less of a wall that is already moving.
  _isPushing = CanPushWall();
  if (!_isPushing) return;
  _wallT = NextWallT();
  const auto [position, angle] = WallPose(_wallT);
  _wall->Body()->MoveTo(position, angle);
  // This is the total area passed so far, not the share of this step: the whole area less what
  // still lies ahead.
  RescueItemSpawnerService::Instance().ReportWallConsumedArea(_wholeArea - PathArea().AreaBetween(0, _wallT));
  WakePhysics();
}

bool RescueGameplaySLayoutCharacterStrategy::CanPushWall() {
  // A jump that has begun runs to its end, whether or not there is room.
  if (_isJumping) return true;
  const bool wants = HasRoomToPush();
  auto& animator = Character().Animator();
  // The animator is told only when the wish changes; otherwise the trigger would be set again in
  // each step.
  if (std::exchange(_pushRequested, wants) != wants) {
    animator.SetBool("IsPushing", wants);
    wants ? animator.SetTrigger("Push") : animator.ResetTrigger("Push");
  }
  // The wall waits until the animator has reached its pushing state, so it can stand for some
  // steps although there is room.
  return wants && animator.Current().Name == "Pushing";
}
// Items count as their bounding circles, which are larger than they are. If no match is left on the board, the player
// cannot make more room, and the wall moves in any case.
bool RescueGameplaySLayoutCharacterStrategy::HasRoomToPush() const {
  float taken = 0;
  StackMemory<1024> memory;  // because this runs in each step of physics
  std::pmr::map<int, int> alike(&memory);
  for (const auto& item : RescueGameplayAreaService::Instance().Items()) {
    if (!item || !item->CanUseItem()) continue;
    // Thrown items do not count towards a match, but they still take up space in the wall's region
    // below.
    if (item->ItemClass() == RescueLevelItemClass::MatchItem && !item->IsThrown()) ++alike[item->ItemId()];
    if (PathArea().IsInWallRegion(Vec2(item->Object().Position())))
      taken += Pi * item->BoundingRadius() * item->BoundingRadius();
  }
  // This also holds for an empty board, where no kind has been counted.
  if (std::ranges::none_of(alike, [](const auto& kind) { return kind.second >= RescueMatchService::MatchSize; }))
    return true;
  // Circles leave gaps, so their area is scaled up: 8 units of circles at a density of 0.8 need
  // 10. The floor of 0.01 prevents a division by zero.
  const float free = PathArea().AreaBetween(0, _wallT) - taken / std::max(_push.PackingDensity, 0.01f);
  // Starting takes MinFreeArea, going on only takes 0. Without that gap the wall could start and
  // stop in turn around a single limit.
  return free >= (_isPushing ? 0 : _push.MinFreeArea);
}

float RescueGameplaySLayoutCharacterStrategy::NextWallT() {
  // The speed is in units and _wallT in shares of the path: 0.5 units a second with steps of 0.02
  // seconds on a path of 20 gives 0.0005.
  const float next = _wallT - _push.PushSpeed * Physics::StepTime / PathArea().Path().Length();
  // T falls, so the jump begins when the next push would reach or pass its first key. The first
  // one starts once next is at or below 0.879704, and its first step is taken at once. After the
  // last jump the size check leaves only pushing.
  if (!_isJumping && _jump < std::size(Jumps) && Jumps[_jump].At(0) >= next) BeginJump();
  return _isJumping ? StepJump() : next;
}

void RescueGameplaySLayoutCharacterStrategy::BeginJump() {
  _isJumping = true;
  _jumpTime = 0;
  // Cleared so that the first step with room after the jump counts as a change and triggers the
  // push again.
  _pushRequested = false;
  auto& animator = Character().Animator();
  animator.ResetTrigger("Push");
  animator.SetBool("IsPushing", false);
  animator.SetTrigger(JumpTriggers[_jump]);
  Character().Object().SetParent(&_wall->Object());
}
float RescueGameplaySLayoutCharacterStrategy::StepJump() {
  const Curve& jump = Jumps[_jump];
  // Capped at the curve's end, so the last step lands exactly on the final key.
  _jumpTime = std::min(_jumpTime + Physics::StepTime, jump.EndTime());
  const float next = Clamp01(jump.At(_jumpTime));
  // _wallT is still the place before this step, because the caller stores the result only after
  // the return.
  _rockBreaker.DestroyRocksBehindWall(_wallT);
  // Rocks in the wall's way break only from 0.75 to about 1.17 seconds into the jump, along the
  // way from the old place to the new one.
  if (_jumpTime >= BreaksFrom && _jumpTime <= BreaksUntil) {
    const FlatPose to = WallPose(next);
    _rockBreaker.BreakOverlappedRocks(WallPose(_wallT).Position, to.Position, to.Angle);
  }
  _rockBreaker.DestroyRocksWithoutCell();
  if (_jumpTime >= jump.EndTime()) EndJump();
  return next;
}
// After each jump the captive faces the other way.
void RescueGameplaySLayoutCharacterStrategy::EndJump() {
  _isJumping = false;
  ++_jump;
  _rockBreaker.ClearSparedRocks();
  SceneObject& character = Character().Object();
  character.SetParent(&Body(), false);
  character.SetLocalPosition(_standsAt);
  character.SetLocalRotation(_standsTurned);
  // The flip multiplies the present scale, so the second jump turns him back to how he first
  // stood.
  character.SetLocalScale(character.LocalScale() * Vec3(1, -1, 1));
  auto& animator = Character().Animator();
  animator.Play("Struggle");
  animator.Advance(0);
}

RescueEndingTimes RescueGameplaySLayoutCharacterStrategy::Times() const {
  return {.DoorOpens = 73 / 60.f,
          .WinCompletes = 185 / 60.f,
          .FailToonStarts = 62 / 60.f,
          .IrisStarts = 2.85f,
          .LossCompletes = 3.1166666f};
}
void RescueGameplaySLayoutCharacterStrategy::OnWinStarted() {
  // From here on the barrier follower is stepped in place of the push, and _wallT no longer
  // changes.
  _barrierFollower.Seat();
  Character().Object().SetParent(&_wall->Object());
  WakePhysics();
}
void RescueGameplaySLayoutCharacterStrategy::OnWinningPhysicsTick() {
  _barrierFollower.Follow();
  // Uses the body's actual pose, because _wallT still holds the place from before the win.
  _rockBreaker.DestroyRocksBehindWall(FlatPose::Of(Body()));
  _rockBreaker.DestroyRocksWithoutCell();
}
}  // namespace game
