#include "startup/scenes/SceneManager.h"

#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Scene.h"
#include "engine/texts/Texts.h"
#include "foundation/app/Constants.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "levels/data/LevelDataService.h"
#include "startup/CameraService.h"
#include "startup/InventoryService.h"
#include "startup/scenes/GameplayScene.h"
#include "startup/scenes/LoadingScreen.h"
#include "startup/scenes/MainScene.h"
#include "startup/scenes/SetupSteps.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(SceneManager);
using enum ServiceScopeType;

namespace {
constexpr const char* SceneNames[] = {"None", "Splash", "Loading", "MainScene", "GameplayScene", "RescueGameplayScene"};
const char* NameOf(SceneEnum scene) {
  return SceneNames[int(scene)];
}
}  // namespace

SceneManager& SceneManager::Instance() {
  SceneManager* found = Find();
  Assert(found, "the game has not started");
  return *found;
}

void SceneManager::Created() {
  auto& scopes = ScopeManager::Instance();
  scopes.CreateScope(GeneralApplicationScope);
  scopes.GetServiceScope(GeneralApplicationScope)->RegisterService<SceneManager>(*this);
  Start(StartGame());
}

Routine SceneManager::StartGame() {
  co_await ShowLoadingView();
  SetupGame();
  // PENDING(startup): the popups of country, consent and legal terms, each before the next
  InitializeGame();
}

Routine SceneManager::ShowLoadingView() {
  ScopeManager::Instance().CreateScope(ApplicationScope);
  auto& scope = *ScopeManager::Instance().GetServiceScope(ApplicationScope);
  ApplicationPoolingService::Instance().Initialize();
  SceneObject::Create("InputListener", &scope.ScopeObject()).Add<InputListener>();
  auto& camera = CameraService::Instance();
  camera.CalculateCameraSize();
  _loadingScreen = &Instantiate<LoadingScreen>("Scenes/LoadingScreen", &camera.Container());
  _loadingScreen->Object().SetLocalPosition({0, 0, 2.5f});
  _loadingScreen->Initialize();
  co_await _loadingScreen->Show(false, LoadingArtworkType::Splash, "");
}

void SceneManager::SetupGame() {
  auto& screen = Screen::Instance();
  LogManager::LogInfo(LogTag::Device, "Screen resolution: {0}x{1}", screen.Width(), screen.Height());
  LogManager::LogInfo(LogTag::Device, "Current game version: {}", Constants::GameVersion().ToString());
  LogManager::LogInfo(LogTag::Device, "Region name: {}", Constants::RegionName());
  Texts::Instance().SetCurrent(Constants::DeviceLanguage());
  const int refreshRate = Device::Instance().About().RefreshRate;
  screen.SetFrameRate(refreshRate == 90 ? 90 : 60);
  LogManager::LogInfo(LogTag::Device, "Screen refresh rate: {0} | Target frame rate set as: {1}", refreshRate,
                      screen.FrameRate());
}

void SceneManager::InitializeGame() {
  ++_initializeCount;
  RunSetupSteps();
  // PENDING(abtest), PENDING(levels), PENDING(assets): up to 3 s for EarlyAbTestService, WelcomeBackService and
  // AssetCatalogService, side by side
  InitializeNextScene();
}

void SceneManager::InitializeNextScene() {
  _activeSceneEnum = SceneEnum::Splash;
  Change first{
      .Target = SceneEnum::MainScene, .LoadingText = "loading_indicator", .FadeIn = false, .MinWaitTime = 1.2f};
  // PENDING(levels): a level that was left in the middle and was saved opens again; after a restart the save is cleared
  if (_initializeCount == 1 && InventoryService::Instance().CurrentLevel() == 1) {
    // PENDING(modes/rescue): RescueFeatureService.TryLoadRescueLevel comes first
    if (LevelDataService::Instance().LoadCurrentLevel()) first.Target = SceneEnum::GameplayScene;
  }
  ChangeScene(std::move(first));
}

void SceneManager::ChangeScene(Change change) {
  LogManager::LogInfo(LogTag::Scene, "Changing scene from {0} to {1}.", NameOf(_activeSceneEnum),
                      NameOf(change.Target));
  if (SceneChangeInProgress()) {
    LogManager::LogWarning(LogTag::Scene, "There is another scene change in progress, adding scene change to queue!");
    _nextChange = std::make_unique<Change>(std::move(change));
    return;
  }
  _sceneChange = Start(ChangeSceneStepwise(std::move(change)));
}

void SceneManager::CloseActiveScene() {
  if (_activeScene) {
    _activeScene->Destroy();
    Scene::Instance().Bury(std::exchange(_activeScene, nullptr));
    LogManager::LogInfo(LogTag::Scene, "{0} scene is closed.", NameOf(_activeSceneEnum));
  }
  _previousSceneEnum = std::exchange(_activeSceneEnum, SceneEnum::Loading);
}

Routine SceneManager::ChangeSceneStepwise(Change change) {
  const double start = Clock::Instance().RealTime();
  LogManager::LogInfo(LogTag::Scene, "{0} scene load started.", NameOf(change.Target));
  // PENDING(startup): TimeService's timed actions rest until the change is over
  co_await _loadingScreen->Show(change.FadeIn, change.LoadingText);
  CloseActiveScene();
  // PENDING(assets): unload all content bundles
  co_await NextFrame();  // what was destroyed lets go of its assets
  Resources::Instance().ReleaseUnused();

  _activeSceneEnum = change.Target;
  if (change.Target == SceneEnum::GameplayScene)
    _activeScene = std::make_unique<GameplayScene>();
  else
    _activeScene = std::make_unique<MainScene>();  // PENDING(modes/rescue): RescueGameplayScene for its own target
  const auto onScopeCreated = [this, callback = change.OnScopeCreated] {
    callback();
    OnSceneScopeCreated();
  };
  co_await _activeScene->Initialize({this, onScopeCreated});

  const double rest = change.MinWaitTime - (Clock::Instance().RealTime() - start);
  if (rest > 0) co_await RealSeconds(rest);
  _activeScene->OnLoadingCompleted();
  co_await _loadingScreen->Hide(true);
  LogManager::LogInfo(LogTag::Scene, "{0} scene load completed. Load time: {1}", NameOf(change.Target),
                      Clock::Instance().RealTime() - start);
  _sceneChange = {};
  if (const auto next = std::exchange(_nextChange, nullptr)) ChangeScene(*next);
}

void SceneManager::DestroyActiveScene(Callback<> onCompleted) {
  if (SceneChangeInProgress())
    return LogManager::LogError(LogTag::Scene, "Only call this method while there are no scene changes!");
  _sceneChange = Start(DestroySceneStepwise(std::move(onCompleted)));
}
Routine SceneManager::DestroySceneStepwise(Callback<> onCompleted) {
  LogManager::LogInfo(LogTag::Scene, "Active scene destroy started.");
  co_await _loadingScreen->Show(true, "loading_indicator");
  CloseActiveScene();
  _nextChange = nullptr;  // it was meant for the game that ends here
  co_await NextFrame();
  Resources::Instance().ReleaseUnused();
  _sceneChange = {};
  onCompleted();
}
void SceneManager::WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted) {
  Start(WaitAndDestroyScene(std::move(onCompleted)));
}
Routine SceneManager::WaitAndDestroyScene(Callback<> onCompleted) {
  while (SceneChangeInProgress()) co_await NextFrame();
  DestroyActiveScene(std::move(onCompleted));
}

void SceneManager::Restart() {
  Start([](Ref<SceneManager> self) -> Routine {
    co_await self->ShowLoadingView();
    self->InitializeGame();
  }(this));
}
}  // namespace game
