/*
 * Colours one cell's ground as part of a chequerboard, and shows a corner as soon as one of the
 * two neighbours beside it joins the heap.
 */
#include "modes/merge/board/MergeCellView.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "modes/merge/MergeLook.h"

namespace game {
COMPONENT(MergeCellView);

void MergeCellView::Initialize(glm::ivec2 cell, const MergeLook& look) {
  // Odd sums are light: (0, 1) is light, (1, 1) dark.
  _tile->SetColour((cell.x + cell.y) % 2 ? look.LightCell : look.DarkCell);
  for (const auto& corner : {_topLeft, _topRight, _bottomLeft, _bottomRight}) corner->SetColour(look.ClosedCell);
  ShowCorners(false, false, false, false);
}
void MergeCellView::ShowCorners(bool up, bool down, bool left, bool right) {
  _topLeft->Object().SetActive(up || left);
  _topRight->Object().SetActive(up || right);
  _bottomLeft->Object().SetActive(down || left);
  _bottomRight->Object().SetActive(down || right);
}
}  // namespace game
