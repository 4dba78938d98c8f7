#pragma once

namespace game {
// Sets up every service in the order on which they rely; the table stands in SetupSteps.cpp. One that fails is logged,
// and the next ones run all the same.
void RunSetupSteps();
}  // namespace game
