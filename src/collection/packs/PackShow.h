#pragma once
#include "player/CardPacks.h"

namespace game {
// Shows what came out of card packs, one pack after another, above everything else. All of it is the player's already,
// so nothing is lost where the show is cut short.
namespace PackShow {
// The first pack comes from that place in the world: the crate, a chest, the dialog that has told of it. Ends when the
// last card has gone. Who shows packs plays the Celebrations of what they have completed afterwards.
Routine Play(CardPacks::Results packs, Vec3 from);
}  // namespace PackShow
}  // namespace game
