#include "ui/counters/TopAreaPanel.h"

#include "engine/drawing/Renderer.h"
#include "foundation/visuals/SortingExtensions.h"

namespace game {
void TopAreaPanel::ChangeSortingLayer(bool bringForward, int sortingOrder) {
  const SortingLayer layer = bringForward ? SortingLayer::Dialog : SortingLayer::UI;
  const auto* shown = Object().GetInTree<Renderer>();
  if (!shown || shown->Layer() == layer) return;
  SortingExtensions::SetSortingLayer(Object(), layer);
  SortingExtensions::AddSortingOffset(Object(), sortingOrder);
}

Sequence TopAreaPanel::Bounce() {
  _bounce.Kill();
  _bounce = Sequence::Create(this)
                .Append(Tween::ScaleTo(Object(), _restScale * 0.9f, 0.1f))
                .Append(Tween::ScaleTo(Object(), _restScale, 0.1f));
  return _bounce;
}
}  // namespace game
