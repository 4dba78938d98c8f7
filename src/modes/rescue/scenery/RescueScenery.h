#pragma once
#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace engine {
class Animator;
}

namespace game {
// The way out, in the picture of the board.
class RescueGameplayExitDoorController : public Component {
 public:
  void PlayOpenAnimation();
  // Closes the door for a new try.
  void Close();
  engine::Animator& Animator() const;

 private:
  Ref<engine::Animator> _animator;
  FIELDS(Component, _animator)
};

// The pictures behind and before the pile, which stay as long as the scene.
class RescueScenery final : public Service<RescueScenery, ServiceScopeType::RescueGameplayScope> {
 public:
  // Throws if the level's pictures are missing.
  void Initialize(RescueLevelLayoutType type, const RescueLevelData& level);
  // Null if the board has none.
  RescueGameplayExitDoorController* ExitDoor() const { return _exitDoor.Get(); }

 private:
  Ref<RescueGameplayExitDoorController> _exitDoor;
  Subscription _screenChanged;
};
}  // namespace game
