#pragma once

namespace game {
// Whether the law wants the player's age to be known and nobody knows it, or he is known to be too young. Such a player
// gets no ads, and no partner learns by which ids his device is known.
bool MayBeChild();
}  // namespace game
