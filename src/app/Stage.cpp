/*
 * Prepares what a single template needs to be seen and touched, and then puts templates into the
 * scene. The constructor opens the scope and sets the language before it makes the camera and the
 * finger input; Show comes after all of them.
 */
#include "app/Stage.h"

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/texts/Texts.h"
#include "foundation/app/Constants.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/CameraService.h"
#include "ui/input/InputListener.h"

using namespace engine;

// The application's scope is open, because lists take rows from its pools, and buttons ask its services for sounds.
Stage::Stage() {
  auto& scopes = game::ScopeManager::Instance();
  scopes.CreateScope(game::ServiceScopeType::ApplicationScope);
  Texts::Instance().SetCurrent(game::Constants::DeviceLanguage());
  _quitting = Engine::Instance().Quitting.Subscribe([] { game::ScopeManager::Instance().OnQuit(); });

  Camera& camera = SceneObject::Create("Camera", &SceneObject::Create("CameraPivot")).Add<Camera>();
  camera.Object().SetLocalPosition({0, 0, -100});
  camera.SetBackground({0.42f, 0.28f, 0.68f, 1});
  game::CameraService::Instance().CalculateCameraSize();

  SceneObject::Create("Fingers").Add<game::InputListener>();
  _fingers.ListenAs(camera);
}

// Nothing here removes an earlier template, so a second call adds to the scene.
void Stage::Show(const std::string& path) {
  Instantiate(path);
}
