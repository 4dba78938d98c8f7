#pragma once
#include <filesystem>

namespace engine {
class Engine;
}

// The game plays a level by itself and saves pictures on the way. Tells whether the level was won.
bool PlayDemo(engine::Engine& engine, int level, const std::filesystem::path& pictures);
