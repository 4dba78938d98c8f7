#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/scene/Component.h"

namespace engine {
// All renderers from this object down are sorted among themselves, and take one place together in the order of all
// others.
class SortingGroup : public Component {
 public:
  SortingLayer Layer() const { return _layer; }
  void SetLayer(SortingLayer layer) { _layer = layer; }
  int Order() const { return _order; }
  void SetOrder(int order) { _order = order; }

  void Enabled() override;
  bool IsListed = false;  // for AwakeList

 private:
  SortingLayer _layer = SortingLayer::Default;
  int _order = 0;
  FIELDS(Component, _layer, _order)
};
}  // namespace engine
