#include "system/CameraService.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "foundation/helpers/Direction.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr float BackOffset = -100;  // in front of everything
constexpr float MinRotation = 71.5f, MaxRotation = 89, RotationStep = 0.002f;
}  // namespace

CameraService::CameraService() {
  _camera = Camera::Main();
  Assert(_camera && _camera->Object().Parent(), "the scene has no main camera below a pivot");
  _cameraPivot = _camera->Object().Parent();
  _container = &SceneObject::Create("Container", &_camera->Object());
  _screenChanged = Screen::Instance().Changed.Subscribe({this, [this] { CalculateCameraSize(); }});
}
void CameraService::Destroy() {
  if (_container) _container->DestroyNow();
}

void CameraService::CalculateCameraSize() {
  const auto& screen = Screen::Instance();
  const auto all = [this] { return Vec4(_screenWidth, _screenHeight, _topSafeOffset, _bottomSafeOffset); };
  const Vec4 before = all();
  _ratio = CameraUtils::CalculateRatio();
  _camera->SetSize(CameraUtils::CalculateOrthographicSize(*_camera, _ratio));
  if (_tutorialCamera) _tutorialCamera->SetSize(_camera->Size());  // it draws over the same things
  _screenWidth = _camera->VisibleSize().x;
  _screenHeight = _camera->VisibleSize().y;
  const float unit = _screenHeight / float(screen.Height());
  _bottomSafeOffset = screen.SafeArea().Y * unit;
  _topSafeOffset = (float(screen.Height()) - screen.SafeArea().Top()) * unit;
  LogManager::LogInfo(LogTag::Device, "Safe area offsets -> Top: {0} - Bottom: {1}", _topSafeOffset, _bottomSafeOffset);
  PlaceViewBlockers();
  if (before != all()) OnCameraSizeChanged();
}

// Some phones draw more than the screen's own rectangle. Black squares lie around it, edge to edge.
void CameraService::PlaceViewBlockers() {
  constexpr float size = 100;
  for (size_t i = 0; i < _viewBlockers.size(); ++i) {
    const Direction side = DirectionExtensions::OrthogonalDirections[i];
    if (!_viewBlockers[i]) {
      SceneObject& blocker = SceneObject::Create(EnumText(side), _container.Get());
      blocker.SetLocalScale(size);
      auto& square = blocker.Add<SpriteRenderer>();
      square.SetSprite(Resources::Instance().Load<Sprite>("PrimitiveShapes/Square"));
      square.SetSize({1, 1});
      square.SetColour({0, 0, 0, 1});
      square.SetLayer(SortingLayer::Loading);
      square.SetOrder(OrdersPerLayer - 1);
      _viewBlockers[i] = &blocker;
    }
    const Vec3 distance((_screenWidth + size) / 2, (_screenHeight + size) / 2, 0);
    _viewBlockers[i]->SetLocalPosition(DirectionExtensions::Vector3(side) * distance + Vec3(0, 0, 0.15f));
  }
}

Rect CameraService::GetScreenRect(bool safe) const {
  const Vec3 centre = _camera->Object().Position();
  Rect rect{centre.x - _screenWidth / 2, centre.y - _screenHeight / 2, _screenWidth, _screenHeight};
  if (safe) {
    rect.Y += _bottomSafeOffset;
    rect.Height -= _topSafeOffset + _bottomSafeOffset;
  }
  return rect;
}

Subscription CameraService::KeepPlaced(const Callback<>& place) {
  place();
  return OnCameraSizeChanged.Subscribe(place);
}

float CameraService::ScaleToCover(Vec2 picture) const {
  return std::max(_screenWidth / picture.x, _screenHeight / picture.y);
}

void CameraService::ResetCameraPosition() {
  _camera->Object().SetLocalPosition({0, 0, BackOffset});
}
float CameraService::CameraX() const {
  return _camera->Object().Position().x;
}
void CameraService::SetCameraX(float x) {
  const Vec3 position = _camera->Object().Position();
  _camera->Object().SetPosition({x, position.y, BackOffset});
}

void CameraService::UpdateCameraRotation(ServiceScopeType targetScope, bool stepped, float heapHeight) {
  if (targetScope != ServiceScopeType::GameplayScope) return _cameraPivot->SetRotation(Quat(1, 0, 0, 0));
  float target = Lerp(MinRotation, MaxRotation, Clamp01((heapHeight - 2) / 15));
  if (stepped) {
    const float now = _cameraPivot->Euler().x;
    target = std::clamp(target, now - RotationStep, now + RotationStep);
  } else {
    LogManager::LogInfo(LogTag::Scene, "Gameplay camera rotation set as {0} degrees.", target);
  }
  _cameraPivot->SetEuler({target, 0, 0});
}

void CameraService::AddTutorialCamera() {
  if (_tutorialCamera) return LogManager::LogWarning(LogTag::Gameplay, "There is already a tutorial camera.");
  SceneObject& object = SceneObject::Create("TutorialCamera", _cameraPivot.Get());
  object.SetLocalPosition(_camera->Object().LocalPosition());
  _tutorialCamera = &object.Add<engine::Camera>();
  _tutorialCamera->CopyFrom(*_camera);
  _tutorialCamera->SetOverlay(true);
  _tutorialCamera->SetMask(Layers({"Tutorial", "TutorialHintMatchItem", "TutorialDefaultMatchItem"}));
}
void CameraService::RemoveTutorialCamera() {
  if (!_tutorialCamera) return LogManager::LogWarning(LogTag::Gameplay, "There is no tutorial camera to remove.");
  _tutorialCamera->Object().Destroy();
  _tutorialCamera = nullptr;
}
}  // namespace game
