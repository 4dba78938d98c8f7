#pragma once
#include "player/CardPacks.h"

namespace game {
// Shows what came out of card packs, one pack after another, above everything else. All of it is the player's already,
// so nothing is lost if the show is cut short.
namespace PackShow {
constexpr float UsualHeight = 1.25f;  // of the picture of a reward

// The first pack comes from the world position `from`, where the player sees it with that height: at the crate, a
// chest, or the dialog that has told of it. Ends when the last card has gone, or at once if there are no packs.
Routine Play(CardPacks::Results packs, Vec3 from, float height = UsualHeight);
// Like Play, and then the Celebrations of what the packs have completed:
//   co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened("DailyBonusClaim"), place);
Routine PlayToTheEnd(CardPacks::Results packs, Vec3 from, float height = UsualHeight);
}  // namespace PackShow
}  // namespace game
