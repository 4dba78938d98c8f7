#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"

namespace game {
// Moves whole trees of objects up and down in the order of drawing.
class SortingExtensions {
 public:
  // The largest int where nothing is drawn.
  static int GetMinSortingOrder(const SceneObject& tree);
  static void SetSortingLayer(SceneObject& tree, SortingLayer layer, bool includeInactive = true);
  // Pictures get this very order, while texts of our own are lifted by it, so that they stay above. Inactive objects
  // are left alone.
  static void SetSortingOrder(SceneObject& tree, int order);
  // Everything is lifted by that much.
  static void AddSortingOffset(SceneObject& tree, int offset);
};
}  // namespace game
