#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// The first level of a hunt: everything that is found counts, and the counter above shows it.
class ItemHuntGameplayTutorial final : public LevelTutorial {
 public:
  Routine Start() override;

 private:
  bool _isTapped = false;
};
}  // namespace game
