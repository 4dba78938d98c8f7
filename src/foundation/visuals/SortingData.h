#pragma once
#include "engine/drawing/Sorting.h"
#include "foundation/Namespace.h"

namespace game {
// A place in the order of drawing.
struct SortingData {
  SortingLayer Layer = SortingLayer::Default;
  int Order = 0;
  bool operator==(const SortingData&) const = default;
};
// Above all that is drawn anywhere.
constexpr int MaximumRenderOrder = RenderOrder(SortingLayer::Loading, OrdersPerLayer + 1);

// A button of the home screen's bottom bar; a tutorial that points at it lifts it above its dark veil.
constexpr SortingData MainSceneBottomPanelButtonSorting(bool highlight) {
  return highlight ? SortingData{SortingLayer::Tutorial, 100} : SortingData{SortingLayer::UI, 211};
}
}  // namespace game
