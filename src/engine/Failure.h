#pragma once
#include <string>

namespace engine {
// Ends the game, and the player reads why: Engine::Frame throws this reason at the end of the running frame.
void FailGame(std::string reason);
}  // namespace engine
