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
  // For a new try.
  void Close();
  engine::Animator& Animator() const;

 private:
  Ref<engine::Animator> _animator;
  FIELDS(Component, _animator)
};

// What stands around the pile as long as the scene: the pictures behind and before it.
class RescueScenery final : public Service<RescueScenery, ServiceScopeType::RescueGameplayScope> {
 public:
  // Throws where the level's pictures are missing.
  void Initialize(RescueLevelLayoutType type, const RescueLevelData& level);
  // Null where the board has none.
  RescueGameplayExitDoorController* ExitDoor() const { return _exitDoor.Get(); }

 private:
  Ref<RescueGameplayExitDoorController> _exitDoor;
};
}  // namespace game
