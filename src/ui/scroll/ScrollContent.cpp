/*
 * Keeps a content's link back to its area, which ScrollableArea::Created sets through
 * SetScrollableArea.
 */
#include "ui/scroll/ScrollContent.h"

#include "ui/scroll/ScrollableArea.h"

namespace game {
void ScrollContent::SetScrollableArea(ScrollableArea& area) {
  _scrollableArea = &area;
}
ScrollableArea* ScrollContent::GetScrollableArea() const {
  return _scrollableArea.Get();
}
}  // namespace game
