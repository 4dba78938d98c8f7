#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/tutorials/LevelTutorial.h"
#include "player/InventoryType.h"

namespace game {
class GameplayBoosterButton;

// Introduces a new booster, which the player uses once for free.
class TutorialInGameBooster final : public LevelTutorial {
 public:
  TutorialInGameBooster(InventoryType boosterType, std::string text);
  Routine Start() override;

 private:
  const InventoryType _boosterType;
  const std::string _text;
  LockHold _doubleInput;  // for undo: a second finger must not pick another item before the first one is taken back
  bool _isUsed = false;
};
}  // namespace game
