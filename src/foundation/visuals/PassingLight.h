#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// After `delay` seconds a light passes over the pictures, once. Kill the last sequence before you start another one.
Sequence PassLight(Component& owner, std::vector<Ref<SpriteRenderer>> pictures, float delay = 0);
}  // namespace game
