#pragma once
#include "engine/scene/Layers.h"
#include "foundation/Namespace.h"

namespace game {
// What collides with what on the flat board of a rescue level. The rest of the game uses only the first of these
// layers, for all things that can be tapped.
namespace RescueLayers {
inline const int Item = LayerNumber("Matchable Base"), Rock = LayerNumber("Rock"), Divider = LayerNumber("RockDivider"),
                 Thrown = LayerNumber("SpawnedMatchItem"), SpawnerWall = LayerNumber("SpawnerWall"),
                 Gate = LayerNumber("Spawner"), Door = LayerNumber("SpawnerDoor"),
                 Wall = LayerNumber("RescueWall");  // the wall, and all of the board that stands still
// Call this once for each scene.
void SetUp();
}  // namespace RescueLayers
}  // namespace game
