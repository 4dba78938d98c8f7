#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Camera;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The first thing on the screen: a picture, before anything of the game exists. Three frames later the game itself is
// opened.
class StartupManager : public Component {
 public:
  void Created() override;

 private:
  Routine OpenGame();

  Ref<Camera> _camera;
  Ref<SpriteRenderer> _backgroundRenderer;
  FIELDS(Component, _camera, _backgroundRenderer)
};
}  // namespace game
