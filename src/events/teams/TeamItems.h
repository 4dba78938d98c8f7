#pragma once

namespace game {
// How many balls or pieces of pie lie in the level that is loaded, in an event that teams play: 1 to 5, and always the
// same in the same level.
int TeamItemsInLevel();
}  // namespace game
