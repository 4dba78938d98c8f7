#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/core/Routine.h"
#include "player/CardPacks.h"

namespace game {
// Celebrates completed sets on the home screen, one after another, and then the stage that has ended with them. Nothing
// else happens there meanwhile. The prizes of sets were granted before; those of the stage are granted here.
namespace Celebrations {
Routine Play(std::vector<SetId> sets, bool isStageDone);
// Celebrates what these packs have completed, if anything.
Routine Play(CardPacks::Results packs);

// Registers a task of the home screen that shows what has not been celebrated yet, and card packs that had to wait for
// a season or were never shown.
void Register();
// The screen that was to show the card packs of this claim has gone, so the home screen shows them.
void ShowPacksOf(const std::string& claim);
}  // namespace Celebrations
}  // namespace game
