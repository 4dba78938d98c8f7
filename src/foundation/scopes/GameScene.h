#pragma once
#include <memory>
#include <vector>

#include "foundation/containers/Listed.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/IScene.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace game {
class PoolingManager;

// The description of a scene, which the scene lists in its own source file. SceneManager needs it to open the scene.
// Code that works in any scene asks Open() for what it needs, and not whether that is home or a level:
//   static const Listed<GameScene> Home{{.At = SceneEnum::MainScene, .Scope = ServiceScopeType::MainSceneScope, ...}};
struct GameScene {
  SceneEnum At;
  ServiceScopeType Scope;  // in which its services live; SceneManager closes it with the scene
  bool IsLevel = false;    // a level of any kind, where some dialogs look different
  std::unique_ptr<IScene> (*Make)() = nullptr;
  // The player can neither touch things nor press buttons while the returned holds live. With the flow tasks, no dialog
  // or animation of the scene begins by itself either.
  std::vector<LockHold> (*HoldInput)(bool alsoFlowTasks) = nullptr;
  // The pools from which copies are taken while the scene is open.
  PoolingManager& (*Pools)() = nullptr;

  // These return null if there is none.
  static const GameScene* Find(SceneEnum scene);
  static const GameScene* Find(ServiceScopeType scope);
  static const GameScene* Open();  // null between two scenes
  static bool IsInLevel() { return Open() && Open()->IsLevel; }
};
}  // namespace game
