#pragma once
#include "gameplay/tutorials/LevelTutorial.h"

namespace game {
// Explains in the first level of a hunt that everything that is found counts, and shows the counter.
class ItemHuntGameplayTutorial final : public LevelTutorial {
 public:
  Routine Start() override;

 private:
  bool _isTapped = false;
};
}  // namespace game
