#pragma once
#include <vector>

#include "engine/core/Routine.h"
#include "foundation/Namespace.h"
#include "player/DelayedRewardService.h"

namespace game {
// A card that was shown to the player.
struct ShownCard {
  Ref<SceneObject> View;
  int Ducks = 0;  // what a second copy is worth; 0 for a card that goes into the album
  // The card's share of the ducks that the counter does not show yet.
  DelayedRewardHold Share = {};
};

// Takes cards off the screen: second copies turn into ducks, which dive into their counter, and all others burst. What
// this needs hangs below `parent`, a dialog, and ends with it.
Routine ClearCards(Ref<SceneObject> parent, std::vector<ShownCard> cards);
}  // namespace game
