/*
 * Moves a panel between the sorting layers of dialogs and UI, and gives it a short bounce.
 */
#include "mainscene/toparea/TopAreaPanel.h"

#include "engine/drawing/Renderer.h"

namespace game {
void TopAreaPanel::ChangeSortingLayer(bool bringForward, int sortingOrder) {
  const SortingLayer layer = bringForward ? SortingLayer::Dialog : SortingLayer::UI;
  for (Renderer* renderer : Object().GetAllInTree<Renderer>()) {
    // A renderer already on the target layer ends the whole method, so repeating a finished call
    // does not add the order twice. Example: order 20 lifted by 100 becomes 120, and -100 on the
    // way back restores 20.
    if (renderer->Layer() == layer) return;
    renderer->SetLayer(layer);
    renderer->SetOrder(renderer->Order() + sortingOrder);
  }
}

Sequence TopAreaPanel::Bounce() {
  // Stops a bounce still running; the new one ends at _restScale, whatever scale it started from.
  _bounce.Kill();
  _bounce = Sequence::Create(this)
                .Append(Tween::ScaleTo(Object(), _restScale * 0.9f, 0.1f))
                .Append(Tween::ScaleTo(Object(), _restScale, 0.1f));
  return _bounce;
}
}  // namespace game
