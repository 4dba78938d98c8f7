#pragma once
#include <array>

#include "engine/drawing/Camera.h"
#include "foundation/scopes/Service.h"
#include "system/CameraUtils.h"

namespace game {
// The main camera below its pivot. Turning the pivot tilts the board of a level into view; all that belongs to the
// screen hangs below the container, and moves and tilts with it.
class CameraService final : public Service<CameraService, ServiceScopeType::ApplicationScope> {
 public:
  CameraService();
  void Destroy() override;

  engine::Camera& Camera() const { return *_camera; }
  SceneObject& CameraPivot() const { return *_cameraPivot; }
  SceneObject& Container() const { return *_container; }

  // Computes the size of the camera from the present screen and tells everybody who adapts to it.
  void CalculateCameraSize();
  Event<> OnCameraSizeChanged;
  // Calls `place` now, and after each change of the screen until the subscription ends.
  Subscription KeepPlaced(const Callback<>& place);
  float ScreenWidth() const { return _screenWidth; }  // in units of the world
  float ScreenHeight() const { return _screenHeight; }
  // The scale with which a picture of this size covers a screen of any shape.
  float ScaleToCover(Vec2 picture) const;
  float TopSafeOffset() const { return _topSafeOffset; }
  float BottomSafeOffset() const { return _bottomSafeOffset; }
  AspectRatio Ratio() const { return _ratio; }
  // The height of the screen's edges, for a camera that stands in the middle.
  float GetTopPosition(bool safe) const { return _screenHeight / 2 - (safe ? _topSafeOffset : 0); }
  float GetBottomPosition(bool safe) const { return -_screenHeight / 2 + (safe ? _bottomSafeOffset : 0); }
  // The part of the world that the camera shows now.
  Rect GetScreenRect(bool safe) const;

  void ResetCameraPosition();
  void SetCameraX(float x);
  float CameraX() const;

  Quat GetCameraRotation() const { return _cameraPivot->Rotation(); }
  // Levels are seen from above, the steeper the higher their heap is. `stepped`: the camera turns too slowly to be
  // seen.
  void UpdateCameraRotation(ServiceScopeType targetScope, bool stepped, float heapHeight = 0);

  // Adds a camera that shows the objects of a tutorial above everything else.
  void AddTutorialCamera();
  void RemoveTutorialCamera();

 private:
  void PlaceViewBlockers();

  Ref<engine::Camera> _camera, _tutorialCamera;
  Ref<SceneObject> _cameraPivot, _container;
  std::array<Ref<SceneObject>, 4> _viewBlockers;
  float _screenWidth = 0, _screenHeight = 0, _topSafeOffset = 0, _bottomSafeOffset = 0;
  AspectRatio _ratio = AspectRatio::Ratio9X16;
  Subscription _screenChanged;
};
}  // namespace game
