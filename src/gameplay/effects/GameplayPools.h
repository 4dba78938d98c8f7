#pragma once

namespace game {
// Fills the pools of a level with its things and effects: for the level that is loaded.
void FillGameplayPools();
}  // namespace game
