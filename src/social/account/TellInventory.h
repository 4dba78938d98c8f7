#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Routines.h"
#include "foundation/Namespace.h"

namespace game {
// Sends the server what the player has. After the game was asleep, the server wants a ping first: the routine waits for
// its answer, but not longer than 13 s. One of the callbacks is called, maybe after the routine has ended.
Routine TellInventory(Callback<> onSuccess, Callback<> onFailure);
}  // namespace game
