/*
 * Reads or changes the drawing order or layer of the renderers in a tree of objects, each method
 * in one pass over the tree.
 */
#include "foundation/visuals/SortingExtensions.h"

#include <algorithm>
#include <limits>

#include "engine/drawing/Renderer.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
int SortingExtensions::GetMinSortingOrder(const SceneObject& tree) {
  int lowest = std::numeric_limits<int>::max();
  for (const Renderer* renderer : tree.GetAllInTree<Renderer>()) lowest = std::min(lowest, renderer->Order());
  return lowest;
}
void SortingExtensions::SetSortingLayer(SceneObject& tree, SortingLayer layer, bool includeInactive) {
  for (Renderer* renderer : tree.GetAllInTree<Renderer>(includeInactive)) renderer->SetLayer(layer);
}
void SortingExtensions::SetSortingOrder(SceneObject& tree, int order) {
  // Repeated calls add up for texts: with `order` 10, a text at 1 goes to 11 and then 21, while
  // pictures stay at 10.
  for (Renderer* renderer : tree.GetAllInTree<Renderer>(false))
    renderer->SetOrder(dynamic_cast<TypesetterTemplate*>(renderer) ? renderer->Order() + order : order);
}
void SortingExtensions::AddSortingOffset(SceneObject& tree, int offset) {
  for (Renderer* renderer : tree.GetAllInTree<Renderer>()) renderer->SetOrder(renderer->Order() + offset);
}
}  // namespace game
