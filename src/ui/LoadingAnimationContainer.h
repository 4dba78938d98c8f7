#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
// A wheel that turns while something is on its way.
class LoadingAnimationContainer : public Component {
 public:
  void Show(bool show);
  void SetSortingOrder(SortingLayer layer, int order);
  void Destroyed() override { _turning.Kill(); }

 private:
  Ref<SceneObject> _wheel;
  Tween _turning;
  FIELDS(Component, _wheel)
};
}  // namespace game
