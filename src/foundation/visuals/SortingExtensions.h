#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Namespace.h"

namespace game {
// Moves whole trees of objects up and down in the order of drawing.
class SortingExtensions {
 public:
  // Returns the largest int when the tree draws nothing.
  static int GetMinSortingOrder(const SceneObject& tree);
  static void SetSortingLayer(SceneObject& tree, SortingLayer layer, bool includeInactive = true);
  // Sets the order of all pictures to `order`. The order of texts is raised by `order`, so that they stay above the
  // pictures. Inactive objects stay as they are.
  static void SetSortingOrder(SceneObject& tree, int order);
  // Adds `offset` to the order of everything in the tree.
  static void AddSortingOffset(SceneObject& tree, int offset);
};
}  // namespace game
