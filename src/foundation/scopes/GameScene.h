#pragma once
#include <memory>
#include <vector>

#include "foundation/containers/Listed.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/IScene.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace game {
class PoolingManager;

// What a scene says of itself, in its own source file. SceneManager opens it by that, and whoever works in any scene
// asks the open one in place of asking whether it is home or a level:
//   static const Listed<GameScene> Home{{.At = SceneEnum::MainScene, .Scope = ServiceScopeType::MainSceneScope, ...}};
struct GameScene {
  SceneEnum At;
  ServiceScopeType Scope;  // in which its services live; SceneManager closes it with the scene
  bool IsLevel = false;    // a level of any kind, where some dialogs look different
  std::unique_ptr<IScene> (*Make)() = nullptr;
  // The player can neither touch things nor press buttons while the returned holds live. With the flow tasks, no dialog
  // or animation of the scene begins by itself either.
  std::vector<LockHold> (*HoldInput)(bool alsoFlowTasks) = nullptr;
  // Where copies are taken from while the scene is open.
  PoolingManager& (*Pools)() = nullptr;

  // Each of these is null where there is none.
  static const GameScene* Find(SceneEnum scene);
  static const GameScene* Find(ServiceScopeType scope);
  static const GameScene* Open();  // none stands between two scenes
  static bool IsInLevel() { return Open() && Open()->IsLevel; }
};
}  // namespace game
