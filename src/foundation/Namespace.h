#pragma once

// Game code sees the engine's names without a prefix.
namespace engine {}
namespace game {
using namespace engine;
}
