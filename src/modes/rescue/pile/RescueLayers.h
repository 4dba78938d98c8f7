#pragma once
#include "engine/scene/Layers.h"
#include "foundation/Namespace.h"

namespace game {
// Who meets whom on the flat board of a rescue level. Nothing else of the game stands on these layers, but for the first,
// which is that of all things that can be tapped.
namespace RescueLayers {
inline const int Item = LayerNumber("Matchable Base"), Rock = LayerNumber("Rock"), Divider = LayerNumber("RockDivider"),
                 Thrown = LayerNumber("SpawnedMatchItem"), SpawnerWall = LayerNumber("SpawnerWall"),
                 Gate = LayerNumber("Spawner"), Door = LayerNumber("SpawnerDoor"),
                 Wall = LayerNumber("RescueWall");  // the wall, and all of the board that stands still
// Once for each scene.
void SetUp();
}  // namespace RescueLayers
}  // namespace game
