#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/core/Routine.h"
#include "player/CardPacks.h"

namespace game {
// Celebrates completed sets on the home screen, one after another, and then the stage that has ended with them. Nothing
// else happens there meanwhile. The prizes of sets are the player's already, and that of the stage with its celebration.
namespace Celebrations {
Routine Play(std::vector<SetId> sets, bool isStageDone);
// What these packs have completed; nothing for most.
Routine Play(CardPacks::Results packs);

// Lines up for the home screen what nobody has celebrated yet, and card packs that had to wait for a season or that
// nobody has shown.
void Register();
// The screen that was to show the card packs of this claim has gone, so the home screen shows them.
void ShowPacksOf(const std::string& claim);
}  // namespace Celebrations
}  // namespace game
