/*
 * Switches the touch area between the size of the grid and a far larger square, and keeps the flag
 * from which GetOrder picks the layer.
 */
#include "modes/merge/board/InteractableMergeBoard.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "modes/merge/board/MergeBoard.h"
#include "modes/merge/board/MergeGameBoard.h"

namespace game {
COMPONENT(InteractableMergeBoard);

void InteractableMergeBoard::SetHolding(bool isHolding) {
  constexpr float everywhere = 100;
  _isHolding = isHolding;
  // The grid is 6 by 7 cells, each scaled by CellSize.
  const Vec2 size = isHolding ? Vec2(everywhere) : Vec2(MergeBoard::GridSize) * MergeGameBoard::CellSize;
  Object().Get<BoxCollider>()->SetSize({size, 0});
}
}  // namespace game
