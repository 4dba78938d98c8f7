#pragma once
#include "gameplay/hud/GameplayEventItemCounter.h"

namespace game {
class MarathonKeyIcon;

// Counts the keys of this level. Its icon has the colour of the current event.
class GameplayMarathonCounter : public GameplayEventItemCounter {
 public:
  void Initialize() override;
  void Reset() override;

 private:
  Ref<MarathonKeyIcon> _keyIcon;
  FIELDS(GameplayEventItemCounter, _keyIcon)
};
}  // namespace game
