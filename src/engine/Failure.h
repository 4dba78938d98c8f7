#pragma once
#include <string>

namespace engine {
// The game cannot go on, and the player shall read why: Engine::Frame throws the reason once the running frame is over.
void FailGame(std::string reason);
}  // namespace engine
