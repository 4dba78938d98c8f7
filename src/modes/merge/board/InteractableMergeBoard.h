#pragma once
#include "engine/drawing/Sorting.h"
#include "ui/interactables/InteractableObject.h"

namespace game {
// The touch area of the merge board. While a finger holds an item, it covers the whole screen, so that nothing else
// takes the touch away.
class InteractableMergeBoard final : public InteractableObject {
 public:
  int GetOrder() const override {
    return _isHolding ? RenderOrder(SortingLayer::Loading, 0) : RenderOrder(SortingLayer::Dialog, _order);
  }
  bool IsTouchPassEnabled() const override { return false; }
  // Within the layer of dialogs.
  void SetOrder(int order) { _order = order; }
  void SetHolding(bool isHolding);

 private:
  int _order = 0;
  bool _isHolding = false;
};
}  // namespace game
