#pragma once

namespace game {
// Sets up every service in the order on which they rely; the table stands in SetupSteps.cpp. A step that fails is
// logged, and the next ones run all the same. But if the player's data cannot be opened, the game ends, and this
// returns false.
bool RunSetupSteps();
}  // namespace game
