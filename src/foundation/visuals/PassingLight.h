#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// After so many seconds a light passes over the pictures, once. Whoever lets it pass again kills the earlier one first.
Sequence PassLight(Component& owner, std::vector<Ref<SpriteRenderer>> pictures, float delay = 0);
}  // namespace game
