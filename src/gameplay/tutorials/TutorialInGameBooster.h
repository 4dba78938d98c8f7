#pragma once
#include "foundation/containers/LockCounter.h"
#include "gameplay/tutorials/LevelTutorial.h"
#include "player/InventoryType.h"

namespace game {
class GameplayBoosterButton;

// A booster is new, and the player uses it once for nothing.
class TutorialInGameBooster final : public LevelTutorial {
 public:
  TutorialInGameBooster(InventoryType boosterType, std::string text);
  Routine Start() override;

 private:
  const InventoryType _boosterType;
  const std::string _text;
  LockHold _doubleInput;  // the first pick is to be taken back, and a second finger must not pick another one
  bool _isUsed = false;
};
}  // namespace game
