#pragma once

namespace engine {
class Engine;
}

// Prints all that analytics, attribution and the crash reporter were told, for ./play --events. The game goes to sleep
// for it.
void PrintEvents(engine::Engine& engine);
