#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Routines.h"
#include "foundation/Namespace.h"

namespace game {
// Tells the server what the player has. After a sleep it wants a ping first: the routine ends when that was answered, or
// after 13 s. One of both is called, also later.
Routine TellInventory(Callback<> onSuccess, Callback<> onFailure);
}  // namespace game
