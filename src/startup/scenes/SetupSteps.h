#pragma once

namespace game {
// Sets up every service in the order on which they rely; the table stands in SetupSteps.cpp. One that fails is logged,
// and the next ones run all the same; but without the player's data this ends the game and says false.
bool RunSetupSteps();
}  // namespace game
