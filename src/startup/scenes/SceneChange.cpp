/*
 * Carries the game from scene to scene behind the loading screen. ChangeScene starts
 * ChangeSceneStepwise or parks the request in _nextChange; the routine shows the screen, lets
 * BuildScene close the old scene and open the new one, waits out the minimum time and a possible
 * cover, hides the screen and starts the parked request. _sceneChange marks a change or a
 * destruction as running and so keeps the two apart. DestroySceneStepwise closes the scene with
 * the same helpers but leaves the screen up for its callback.
 */
#include "analytics/SceneChangeProfilerService.h"
#include "assets/content/AssetBundleMapperService.h"
#include "engine/scene/Scene.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/GameScene.h"
#include "levels/WelcomeBackService.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "player/TimeService.h"
#include "startup/scenes/LoadingScreen.h"
#include "startup/scenes/SceneManager.h"

// How SceneManager leads from one scene to the next.
namespace game {
static const GameScene& Describe(SceneEnum scene) {
  const GameScene* found = GameScene::Find(scene);
  Assert(found, "no scene lists itself as " + EnumText(scene));
  return *found;
}

void SceneManager::OpenMainSceneAfterProgressRefresh(Callback<> onScopeCreated) {
  ChangeScene(
      {.Target = SceneEnum::MainScene,
       .LoadingText = "refreshing_progress",
       .MinWaitTime = 1,
       .OnScopeCreated = std::move(onScopeCreated),
       .BeforeScopeCreated = [] { return WelcomeBackService::Instance().TryWaitUntilWelcomeBackConsumedTask(); }});
}

void SceneManager::ChangeScene(Change change) {
  LogManager::LogInfo(LogTag::Scene, "Changing scene from {} to {}.", EnumText(_activeSceneEnum),
                      EnumText(change.Target));
  const bool isStarting = _activeSceneEnum == SceneEnum::None;  // the first scene is chosen when all is set up
  // None lasts until InitializeNextScene sets Splash, so a request made during the start is parked
  // and runs after the first scene has opened.
  if (SceneChangeInProgress() || isStarting) {
    LogManager::LogWarning(LogTag::Scene, "There is another scene change in progress, adding scene change to queue!");
    // A newer request replaces the parked one together with its callbacks: if B and then C arrive
    // while A runs, B is dropped.
    _nextChange = std::make_unique<Change>(std::move(change));
    return;
  }
  _sceneChange = Start(ChangeSceneStepwise(std::move(change)));
}

Routine SceneManager::ChangeSceneStepwise(Change change) {
  const double start = Clock::Instance().RealTime();
  LogManager::LogInfo(LogTag::Scene, "{} scene load started.", EnumText(change.Target));
  SceneChangeProfilerService::Instance().BeginSceneChange(_activeSceneEnum, change.Target);
  TimeService::Instance().SetTimeActionsEnabled(false);
  {
    const SceneChangeTimer timer(SceneChangeTask::LoadingScreenShow);
    co_await _loadingScreen->Show(change.FadeIn, change.LoadingText);
  }
  // A scene that cannot be built gives way to the home screen. If that cannot be built either, only a restart can help.
  for (bool isTriedAgain = false;; isTriedAgain = true) {
    std::string error;
    try {
      co_await BuildScene(change);
    } catch (...) {
      error = CaughtText();
    }
    if (error.empty()) break;
    LogManager::ReportError(LogTag::Scene, "{} scene could not be opened: {}", EnumText(change.Target), error);
    CloseActiveScene();
    // A failed GameplayScene leads to one try with MainScene. A failed MainScene, asked for or as
    // the substitute, ends here with the offer to restart.
    if (isTriedAgain || change.Target == SceneEnum::MainScene) {
      _nextChange = nullptr;
      _loadingScreen->OfferRestart();
      co_return;
    }
    change = {.Target = SceneEnum::MainScene};
  }

  // The time counts from before the loading screen was shown, failed tries included. With
  // MinWaitTime 1.45 and 0.9 s gone, rest is 0.55; with 2 s gone it is negative and nothing is
  // waited for.
  if (const double rest = change.MinWaitTime - (Clock::Instance().RealTime() - start); rest > 0) {
    const SceneChangeTimer timer(SceneChangeTask::MinWaitPadding);
    LogManager::LogInfo(LogTag::Scene, "Wait for {}s more because of fake wait.", rest);
    co_await RealSeconds(rest);
  } else {
    LogManager::LogInfo(LogTag::Scene, "Scene load time already longer than max fake wait time, skipping fake wait.");
  }
  while (IsCovered()) co_await NextFrame();
  {
    const SceneChangeTimer timer(SceneChangeTask::LoadingCompleted);
    Guarded("end of loading", [this] { _activeScene->OnLoadingCompleted(); });
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::LoadingScreenHide);
    co_await _loadingScreen->Hide(true);
  }
  LogManager::LogInfo(LogTag::Scene, "{} scene load completed. Load time: {}", EnumText(change.Target),
                      Clock::Instance().RealTime() - start);
  SceneChangeProfilerService::Instance().CompleteSceneChange();
  TimeService::Instance().SetTimeActionsEnabled(true);
  // The handle must be empty before ChangeScene is called, which would otherwise see a change in
  // progress and park the request again with nobody left to start it.
  _sceneChange = {};
  if (const auto next = std::exchange(_nextChange, nullptr)) ChangeScene(std::move(*next));
}

Routine SceneManager::BuildScene(Change change) {
  {
    const SceneChangeTimer timer(SceneChangeTask::PreviousSceneDestroy);
    CloseActiveScene();
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::UnloadUnusedAssets);
    AssetBundleMapperService::Instance().UnloadAllAssetBundles();
    ItemPackAssetManagementService::Instance().UnloadAllAssetBundles();
    co_await UnloadUnusedAssets();
  }
  // Set before the scene is made, because CloseActiveScene finds the scope to destroy through this
  // value, also when a later step here throws.
  _activeSceneEnum = change.Target;
  const GameScene& scene = Describe(change.Target);
  _activeScene = scene.Make();
  if (change.BeforeScopeCreated) {
    const SceneChangeTimer timer(SceneChangeTask::BeforeScopeCreated);
    co_await change.BeforeScopeCreated();
  }
  {
    const SceneChangeTimer timer(SceneChangeTask::PreloadDLCs);
    co_await AssetBundleMapperService::Instance().PreloadDLCs(scene.Scope);
  }
  const auto onScopeCreated = [this, callback = change.OnScopeCreated] {
    callback();
    OnSceneScopeCreated();
  };
  co_await _activeScene->Initialize({this, onScopeCreated});
  RunLoadingScreenTasks();
}

// The scene is moved out of _activeScene first, so ActiveScene is already null while Destroy runs,
// and the local pointer keeps the object alive until its scope has been destroyed. Without an open
// scene only the names move on: coming from Splash, previous becomes Splash and active becomes
// Loading.
void SceneManager::CloseActiveScene() {
  if (const std::shared_ptr<IScene> scene = std::move(_activeScene)) {
    Guarded("end of a scene", [&] { scene->Destroy(); });
    ScopeManager::Instance().DestroyScope(Describe(_activeSceneEnum).Scope);
    LogManager::LogInfo(LogTag::Scene, "{} scene is closed.", EnumText(_activeSceneEnum));
  }
  _previousSceneEnum = std::exchange(_activeSceneEnum, SceneEnum::Loading);
}

Routine SceneManager::UnloadUnusedAssets() {
  const auto& clock = Clock::Instance();
  LogManager::LogInfo(LogTag::Engine, "UnloadUnusedAssets before frame count: {}, time: {}", clock.FrameNumber(),
                      clock.RealTime());
  co_await NextFrame();  // by then, destroyed objects have released their assets
  Resources::Instance().ReleaseUnused();
  LogManager::LogInfo(LogTag::Engine, "UnloadUnusedAssets after frame count: {}, time: {}", clock.FrameNumber(),
                      clock.RealTime());
}

void SceneManager::RegisterLoadingScreenTask(Life& owner, std::function<bool()> isDone) {
  _loadingScreenTasks.push_back({&owner, std::move(isDone)});
}
void SceneManager::RunLoadingScreenTasks() {
  if (_loadingScreenTasks.empty()) return;
  const SceneChangeTimer timer(SceneChangeTask::LoadingScreenTaskCheck);
  // The list is emptied before the loop, so a task that registers another one does not disturb it.
  // A task that answers false goes back for the next scene; one whose owner is gone keeps isDone
  // at true and is dropped.
  for (auto& task : std::exchange(_loadingScreenTasks, {})) {
    bool isDone = true;
    if (task.Owner) Guarded("task behind the loading screen", [&] { isDone = task.IsDone(); });
    if (!isDone) _loadingScreenTasks.push_back(std::move(task));
  }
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
  co_await UnloadUnusedAssets();
  _nextChange = nullptr;  // it was meant for the game that ends here
  // Cleared before the callback, so that onCompleted no longer finds a change in progress.
  _sceneChange = {};
  onCompleted();
}
void SceneManager::WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted) {
  // Two requests to restart lead to one restart.
  if (!_sceneEnd.IsRunning()) _sceneEnd = Start(WaitAndDestroyScene(std::move(onCompleted)));
}
// Also waits for a parked change: ChangeSceneStepwise clears _sceneChange and starts the next one
// without a pause between, so this check, made once a frame, does not see the gap.
Routine SceneManager::WaitAndDestroyScene(Callback<> onCompleted) {
  while (SceneChangeInProgress()) co_await NextFrame();
  DestroyActiveScene(std::move(onCompleted));
  while (SceneChangeInProgress()) co_await NextFrame();
}
}  // namespace game
