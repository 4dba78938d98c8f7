#pragma once
#include "engine/scene/Layers.h"
#include "foundation/Namespace.h"

namespace game {
// The layers of the things in a level. Those on the board can be touched; the others are in the tray, or on their way.
inline const int BoardItemLayer = LayerNumber("Matchable Base"), AwayItemLayer = LayerNumber("Ignore Raycast");
inline const LayerMask BoardItemMask = LayerMask(1) << BoardItemLayer, AwayItemMask = LayerMask(1) << AwayItemLayer;
}  // namespace game
