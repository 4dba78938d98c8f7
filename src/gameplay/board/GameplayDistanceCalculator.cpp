/*
 * Walks from the camera along its line of sight until a box meets a board item or the point is low
 * enough, and keeps that point for the rest of the frame. GetSafePosition builds on the same
 * result.
 */
#include "gameplay/board/GameplayDistanceCalculator.h"

#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/items/ItemLayers.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(GameplayDistanceCalculator);

namespace {
constexpr float HeightCheckOffset = 37.25f, MinHeightToCheck = 4.5f, StageDistance = 1.5f, SafePositionOffset = -2.15f;
constexpr Vec3 CheckBoxHalfSize{5, 8, 0.75f};
}  // namespace

bool GameplayDistanceCalculator::IsDisabled() const {
  const auto* state = GameplaySceneStateService::Find();
  // A last frame of -1 means that there is no result yet, so the first search runs even while the
  // lock is held.
  return _lastFrame != -1 && state && state->IsUiViewUpdateLocked();
}

Vec3 GameplayDistanceCalculator::GetTopPosition() {
  const long frame = Clock::Instance().FrameNumber();
  if (IsDisabled() || frame == _lastFrame) return _lastTop;
  const auto& camera = CameraService::Instance();
  const SceneObject& eye = camera.Camera().Object();
  const Vec3 forward = eye.Forward();
  Vec3 point = eye.Position() + forward * HeightCheckOffset;
  // Each step goes 1.5 further and ends the search at the first hit or at a height of 4.5 or less.
  // The camera must look downwards for the height to fall.
  while (point.y > MinHeightToCheck) {
    point += forward * StageDistance;
    if (Physics::Instance().CheckBox(point, CheckBoxHalfSize, camera.GetCameraRotation(), BoardItemMask)) break;
  }
  _lastFrame = frame;
  return _lastTop = point;
}
Vec3 GameplayDistanceCalculator::GetSafePosition() {
  return GetTopPosition() + CameraService::Instance().Camera().Object().Forward() * SafePositionOffset;
}
}  // namespace game
