#pragma once

namespace game {
// Sets up every service in the order on which they rely. One that fails is logged, and the next ones run all the same.
void RunSetupSteps();
}  // namespace game
