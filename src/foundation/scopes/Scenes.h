#pragma once
#include <functional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
class InputService;

// The way from scene to scene, for all who ask for another one or for the state of the open one. How scenes are built
// is known to SceneManager alone, which does what is declared here.
class Scenes : public Component, public IService {
 public:
  // Null outside a running game.
  static Scenes* Find();
  static Scenes& Instance();

  virtual void OpenMainScene() = 0;
  // After the server has sent a newer state of the player.
  virtual void OpenMainSceneAfterProgressRefresh(Callback<> onScopeCreated = {}) = 0;
  virtual void OpenGameplayScene() = 0;
  virtual bool SceneChangeInProgress() const = 0;
  virtual bool IsLoadingViewTaskRunning() const = 0;
  // At the end of each change the loading screen stays until `isDone` returns true or `owner` is gone.
  virtual void RegisterLoadingScreenTask(Life& owner, std::function<bool()> isDone) = 0;

  // What hands touches to the open scene; null while none is open.
  virtual InputService* ActiveInput() const = 0;
  // A line in the middle of the open scene, which rises and fades.
  virtual void ShowFloatingMessage(const std::string& message) = 0;

  // The player had to answer something before he could play.
  virtual void SetAnyStartupPopupShown() = 0;

  // For ScopeManager: the first steps of a restart, and the last one.
  virtual void DestroyActiveScene(Callback<> onCompleted) = 0;
  virtual void WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted) = 0;
  virtual void Restart() = 0;
};
}  // namespace game
