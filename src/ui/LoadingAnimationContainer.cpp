/*
 * Spins a wheel without end while shown, and sets the drawing order of the whole object.
 */
#include "ui/LoadingAnimationContainer.h"

#include "engine/drawing/Renderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
COMPONENT(LoadingAnimationContainer);

void LoadingAnimationContainer::Show(bool show) {
  constexpr float roundTime = 1.6f;
  _turning.Kill();
  _wheel->SetActive(show);
  // At linear speed, full turns join without a jerk where the loop begins again.
  if (show) _turning = Tween::TurnBy(*_wheel, {0, 0, -360}, roundTime).SetEase(Ease::Linear).SetLoops(-1);
}
void LoadingAnimationContainer::SetSortingOrder(SortingLayer layer, int order) {
  for (Renderer* renderer : Object().GetAllInTree<Renderer>()) {
    renderer->SetLayer(layer);
    // One order for all renderers, so differences between them are lost.
    renderer->SetOrder(order);
  }
}
}  // namespace game
