#pragma once
#include <functional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
class InputService;

// The interface to open another scene, and to ask for the state of the open one. SceneManager implements it, and alone
// knows how scenes are built.
class Scenes : public Component, public IService {
 public:
  // Null outside a running game.
  static Scenes* Find();
  static Scenes& Instance();

  virtual void OpenMainScene() = 0;
  // Call this after the server has sent a newer state of the player.
  virtual void OpenMainSceneAfterProgressRefresh(Callback<> onScopeCreated = {}) = 0;
  virtual void OpenGameplayScene() = 0;
  virtual void OpenRescueGameplayScene() = 0;
  virtual bool SceneChangeInProgress() const = 0;
  // Work that is best done where nobody sees a long frame: `isDone` is called once in each change of scenes, when the
  // new scene is built, until it has returned true or `owner` is gone. No change waits for it.
  virtual void RegisterLoadingScreenTask(Life& owner, std::function<bool()> isDone) = 0;

  // The loading screen without a change of scenes, as between two tries at a level.
  virtual void ShowLoadingView() = 0;
  virtual void HideLoadingView() = 0;
  virtual bool IsLoadingViewTaskRunning() const = 0;

  // Something that is not ours lies over the game: an ad, a payment window. Nothing is drawn for it, but while one of
  // the returned holds lives, no popup comes by itself, no music is heard, and a change of scenes stays behind its
  // loading screen. The scene itself goes on, so code that covers a played level must pause it.
  virtual LockHold Cover() = 0;
  virtual bool IsCovered() const = 0;

  // The service that hands touches to the open scene; null while none is open.
  virtual InputService* ActiveInput() const = 0;
  // Shows a line in the middle of the open scene, which rises and fades.
  virtual void ShowFloatingMessage(const std::string& message) = 0;

  // Call this when the player has to answer something before he can play.
  virtual void SetAnyStartupPopupShown() = 0;

  // For ScopeManager: the first steps of a restart, and the last one.
  virtual void DestroyActiveScene(Callback<> onCompleted) = 0;
  virtual void WaitForSceneChangeAndDestroyActiveScene(Callback<> onCompleted) = 0;
  virtual void Restart() = 0;
};
}  // namespace game
