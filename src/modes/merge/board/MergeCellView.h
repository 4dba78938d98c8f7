#pragma once
#include <array>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
struct MergeLook;

// The ground of one cell of the merge board. Where boxes stand side by side, its corners are filled in, so that the
// boxes look like one heap.
class MergeCellView final : public Component {
 public:
  void Initialize(glm::ivec2 cell, const MergeLook& look);
  // Whether the cells above, below, left and right belong to the same heap.
  void ShowCorners(bool up, bool down, bool left, bool right);

 private:
  Ref<SpriteRenderer> _tile, _topLeft, _topRight, _bottomLeft, _bottomRight;
  FIELDS(Component, _tile, _topLeft, _topRight, _bottomLeft, _bottomRight)
};
}  // namespace game
