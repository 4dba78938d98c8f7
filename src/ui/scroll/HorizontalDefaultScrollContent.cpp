#include "ui/scroll/HorizontalDefaultScrollContent.h"

#include "engine/scene/ComponentClass.h"
#include "ui/scroll/ScrollableArea.h"

namespace game {
COMPONENT(HorizontalDefaultScrollContent);

void HorizontalDefaultScrollContent::Started() {
  if (_scrollToLeftOnStart) GetScrollableArea()->ScrollContentToStart();
}

void HorizontalDefaultScrollContent::AddChild(RectFrame& rectFrame, int priority) {
  _children.Add({&rectFrame, rectFrame.Size().x * rectFrame.Object().LocalScale().x}, priority);
  RecalculateContentPositions();
  OnEntryAdded();
  if (ScrollableArea* area = GetScrollableArea()) area->ScrollContentToStart();
}
void HorizontalDefaultScrollContent::SetSpaceAround(float space) {
  _spaceAround = space;
  RecalculateContentPositions();
}
void HorizontalDefaultScrollContent::RecalculateContentPositions() {
  _contentSize = 0;
  for (const Entry& child : _children) {
    const float width = child.Width + 2 * _spaceAround;
    child.View->Object().SetLocalPosition({_contentSize + width / 2, 0, 0});
    _contentSize += width;
  }
}
}  // namespace game
