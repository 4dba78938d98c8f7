/*
 * Shows or hides a badge and fills in its colour and its count or exclamation mark.
 */
#include "ui/IndicatorView.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/RecolorController.h"
#include "foundation/visuals/SortingExtensions.h"

namespace game {
COMPONENT(IndicatorView);

void IndicatorView::SetIndicatorState(const IndicatorData& data) {
  Object().SetActive(data.Enabled);
  // A hidden badge keeps its old colour and text.
  if (!data.Enabled) return;
  _indicatorRecolorController->ApplyColor(int(data.Color));
  _text->SetText(data.ContentType == IndicatorContentType::Count ? std::to_string(data.Count) : "!");
}
void IndicatorView::SetSorting(SortingData sorting) {
  // With a lowest order of 3 and a wanted order of 10, the parts move up by 7.
  SortingExtensions::AddSortingOffset(Object(), sorting.Order - SortingExtensions::GetMinSortingOrder(Object()));
  SortingExtensions::SetSortingLayer(Object(), sorting.Layer);
}
}  // namespace game
