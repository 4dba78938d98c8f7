#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/scopes/ScopeManager.h"
#include "startup/scenes/IScene.h"

namespace game {
class LoadingScreen;

// Starts the game: scopes, loading screen, the services in their order, the first scene. From then on it leads from one
// scene to the next, one change at a time, behind the loading screen.
class SceneManager final : public Component, public IService {
 public:
  // Null outside a running game.
  static SceneManager* Find() { return ScopeManager::FindService<SceneManager>(ServiceScopeType::GeneralApplicationScope); }
  static SceneManager& Instance();

  void Created() override;

  void OpenMainScene() { ChangeScene({.Target = SceneEnum::MainScene, .MinWaitTime = 1}); }
  void OpenGameplayScene() { ChangeScene({.Target = SceneEnum::GameplayScene, .MinWaitTime = 1.45f}); }
  struct Change {
    SceneEnum Target;
    std::string LoadingText = {};  // a term; without one the usual picture is shown without a text
    bool FadeIn = true;
    float MinWaitTime = 1;  // seconds that the whole change takes at least
    Callback<> OnScopeCreated = {};
  };
  // While another change runs it waits for its end; of several only the last one is carried out.
  void ChangeScene(Change change);
  bool SceneChangeInProgress() const { return _sceneChange.IsRunning(); }
  // Each time a new scene's scope exists.
  Event<> OnSceneScopeCreated;

  IScene* ActiveScene() const { return _activeScene.get(); }
  InputService* ActiveInput() const { return _activeScene ? _activeScene->GetInputService() : nullptr; }
  SceneEnum ActiveSceneEnum() const { return _activeSceneEnum; }
  SceneEnum PreviousSceneEnum() const { return _previousSceneEnum; }

  // For ScopeManager: the first steps of a restart, and the last one.
  void DestroyActiveScene(Callback<> onCompleted);
  void WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted);
  void Restart();

 private:
  Routine StartGame();
  Routine ShowLoadingView();
  void SetupGame();
  void InitializeGame();
  void InitializeNextScene();
  void CloseActiveScene();
  Routine ChangeSceneStepwise(Change change);
  Routine DestroySceneStepwise(Callback<> onCompleted);
  Routine WaitAndDestroyScene(Callback<> onCompleted);

  Ref<LoadingScreen> _loadingScreen;
  std::unique_ptr<IScene> _activeScene;
  SceneEnum _activeSceneEnum = SceneEnum::None, _previousSceneEnum = SceneEnum::None;
  RoutineHandle _sceneChange;
  std::unique_ptr<Change> _nextChange;
  int _initializeCount = 0;  // 1 while the game has not been restarted
};
}  // namespace game
