#pragma once
#include "gameplay/hud/GameplayEventItemCounter.h"

namespace game {
class MarathonKeyIcon;

// The keys of this level, with one in the colour that the event has now.
class GameplayMarathonCounter : public GameplayEventItemCounter {
 public:
  void Initialize() override;
  void Reset() override;

 private:
  Ref<MarathonKeyIcon> _keyIcon;
  FIELDS(GameplayEventItemCounter, _keyIcon)
};
}  // namespace game
