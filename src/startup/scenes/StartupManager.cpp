/*
 * Fits the camera and the background picture to the screen, then waits three frames in a routine
 * and opens the game scene. The start time travels through the routine as a local and reaches the
 * manager of the new scene.
 */
#include "startup/scenes/StartupManager.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraUtils.h"

namespace game {
COMPONENT(StartupManager);

void StartupManager::Created() {
  const AspectRatio ratio = CameraUtils::CalculateRatio();
  _camera->SetSize(CameraUtils::CalculateOrthographicSize(*_camera, ratio));
  // Read only after the camera has its new size, so the picture is fitted to what will be seen.
  const Vec2 visible = _camera->VisibleSize();
  BackgroundUtils::UpdateTransform(*_backgroundRenderer, visible.x, visible.y, ratio);
  Start(OpenGame());
}
Routine StartupManager::OpenGame() {
  // Taken before the wait, so the three frames count as startup too.
  const double startupTime = Clock::Instance().RealTime();
  for (int i = 0; i < 3; ++i) co_await EndOfFrame();
  // From here on this object is gone.
  auto* manager = Scene::Instance().Open("Scenes/Game").GetInTree<SceneManager>();
  Assert(manager, "the template Scenes/Game lacks its SceneManager");
  manager->SetEngineStartupTime(startupTime);
}
}  // namespace game
