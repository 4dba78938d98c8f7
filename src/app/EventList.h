#pragma once

namespace engine {
class Engine;
}

// Prints all that analytics, attribution and the crash reporter were told, for ./play --events. Puts the game to sleep
// first, so that it sends what it has held back.
void PrintEvents(engine::Engine& engine);
