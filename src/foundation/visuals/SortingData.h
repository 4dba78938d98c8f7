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
}  // namespace game
