#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/scopes/IScene.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"

namespace game {
class EarlyExceptionCatcher;
class JobBatchRunner;
class LoadingScreen;

// Starts the game: scopes, loading screen, legal popups, the services in their order, the first scene. From then on it
// leads from one scene to the next, one change at a time, behind the loading screen.
class SceneManager final : public Scenes {
 public:
  // Null outside a running game.
  static SceneManager* Find() { return static_cast<SceneManager*>(Scenes::Find()); }
  static SceneManager& Instance() { return static_cast<SceneManager&>(Scenes::Instance()); }

  SceneManager();
  ~SceneManager() override;
  void Created() override;

  void OpenMainScene() override { ChangeScene({.Target = SceneEnum::MainScene, .MinWaitTime = 1}); }
  void OpenGameplayScene() override { ChangeScene({.Target = SceneEnum::GameplayScene, .MinWaitTime = 1.45f}); }
  void OpenRescueGameplayScene() override {
    ChangeScene({.Target = SceneEnum::RescueGameplayScene, .MinWaitTime = 1.45f});
  }
  void OpenMainSceneAfterProgressRefresh(Callback<> onScopeCreated = {}) override;
  struct Change {
    SceneEnum Target;
    std::string LoadingText = {};  // a term; without one the usual picture is shown without a text
    bool FadeIn = true;
    float MinWaitTime = 1;  // seconds that the whole change takes at least
    Callback<> OnScopeCreated = {};
    std::function<Routine()> BeforeScopeCreated = {};  // awaited while no scene is open
  };
  // When another change is running, this one waits for its end. Of several waiting changes only the last one is carried
  // out.
  void ChangeScene(Change change);
  bool SceneChangeInProgress() const override { return _sceneChange.IsRunning(); }
  // The scene that opens now closes again at once.
  bool IsNextChangeWaiting() const { return bool(_nextChange); }
  // Raised each time the scope of a new scene has been opened.
  Event<> OnSceneScopeCreated;
  void RegisterLoadingScreenTask(Life& owner, std::function<bool()> isDone) override;

  IScene* ActiveScene() const { return _activeScene.get(); }
  InputService* ActiveInput() const override;
  void ShowFloatingMessage(const std::string& message) override;
  SceneEnum ActiveSceneEnum() const { return _activeSceneEnum; }
  SceneEnum PreviousSceneEnum() const { return _previousSceneEnum; }

  void ShowLoadingView() override;
  void HideLoadingView() override;
  bool IsLoadingViewTaskRunning() const override;
  LockHold Cover() override;
  bool IsCovered() const override { return _cover.IsLocked(); }

  // The first start after the game was installed.
  bool IsFirstLaunchSinceInstall() const { return _isFirstLaunchSinceInstall; }
  // Whether the player had to answer something before he could play.
  bool IsAnyStartupPopupShown() const { return _isAnyStartupPopupShown; }
  void SetAnyStartupPopupShown() override { _isAnyStartupPopupShown = true; }
  // Raised when all services are set up, just before the first scene is chosen.
  Event<> OnGameInitialized;

  void DestroyActiveScene(Callback<> onCompleted) override;
  void WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted) override;
  void Restart() override;
  // Called by StartupManager with the moment at which the first code of the game has run.
  void SetEngineStartupTime(double realTime) { _engineStartupTime = realTime; }

 private:
  // The start, in SceneManager.cpp.
  Routine StartGame();
  Routine StartAgain();
  Routine OpenLoadingScreen();
  void SetupGame();
  Routine ShowStartupPopups();
  Routine InitializeGame();
  void InitializeNextScene();

  // From scene to scene, in SceneChange.cpp.
  Routine ChangeSceneStepwise(Change change);
  Routine BuildScene(Change change);
  Routine DestroySceneStepwise(Callback<> onCompleted);
  Routine WaitAndDestroyScene(Callback<> onCompleted);
  void CloseActiveScene();
  Routine UnloadUnusedAssets();
  void RunLoadingScreenTasks();
  Routine KeepSilentWhileCovered();

  Ref<LoadingScreen> _loadingScreen;
  std::unique_ptr<IScene> _activeScene;
  SceneEnum _activeSceneEnum = SceneEnum::None, _previousSceneEnum = SceneEnum::None;
  RoutineHandle _start, _sceneChange, _sceneEnd;
  std::unique_ptr<Change> _nextChange;
  struct LoadingScreenTask {
    Ref<Life> Owner;
    std::function<bool()> IsDone;
  };
  std::vector<LoadingScreenTask> _loadingScreenTasks;
  LockCounter _cover{"Scene Cover"};
  RoutineHandle _silence;

  int _initializeCount = 0;  // 1 while the game has not been restarted
  bool _isFirstLaunchSinceInstall = false, _isAnyStartupPopupShown = false;
  double _engineStartupTime = 0, _initialSplashTime = 0;
  std::unique_ptr<JobBatchRunner> _lastJobs;
  std::unique_ptr<EarlyExceptionCatcher> _earlyErrors;
  Subscription _quitting, _diskIsFull;
};
}  // namespace game
