#pragma once
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
class InputService;

enum class SceneEnum { None, Splash, Loading, MainScene, GameplayScene, RescueGameplayScene };

// What the player takes for a scene: the home screen, a level. Each owns one scope and all that lives in it.
// GameScene.h says how a scene becomes known to the game.
class IScene : public RoutineOwner {
 public:
  // Opens the scope, calls `onScopeCreated`, and builds the scene behind the loading screen.
  virtual Routine Initialize(Callback<> onScopeCreated) = 0;
  // Called when the scene is built, just before the loading screen goes away.
  virtual void OnLoadingCompleted() = 0;
  virtual bool IsInitialized() const = 0;
  // Null before it is built.
  virtual InputService* GetInputService() const = 0;
  // Shows a line in the middle of the scene, which rises and fades.
  virtual void ShowFloatingMessage(const std::string& message) = 0;
  // Ends what the scene has begun in services that outlive it. Its scope is closed right afterwards.
  virtual void Destroy() = 0;
};
}  // namespace game

template <>
struct engine::EnumNames<game::SceneEnum> {
  static constexpr std::string_view Names[] = {"None",      "Splash",        "Loading",
                                               "MainScene", "GameplayScene", "RescueGameplayScene"};
};
