#include "startup/scenes/StartupManager.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "startup/CameraUtils.h"

namespace game {
COMPONENT(StartupManager);

void StartupManager::Created() {
  const AspectRatio ratio = CameraUtils::CalculateRatio();
  _camera->SetSize(CameraUtils::CalculateOrthographicSize(*_camera, ratio));
  const Vec2 visible = _camera->VisibleSize();
  BackgroundUtils::UpdateTransform(*_backgroundRenderer, visible.x, visible.y, ratio);
  Start(OpenGame());
}
Routine StartupManager::OpenGame() {
  for (int i = 0; i < 3; ++i) co_await EndOfFrame();
  Scene::Instance().Open("Scenes/Game");
}
}  // namespace game
