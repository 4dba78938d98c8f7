/*
 * Passes a show or hide request on only if it changes the state, which starts as hidden.
 */
#include "ui/InnerView.h"

#include "engine/scene/SceneObject.h"

namespace game {
void InnerView::Show(bool show) {
  if (std::exchange(_currentShownState, show) != show) ShowInternal(show);
}
void InnerView::ShowInternal(bool show) {
  Object().SetActive(show);
}
}  // namespace game
