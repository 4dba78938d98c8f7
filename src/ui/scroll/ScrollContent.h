#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"

namespace game {
class ScrollableArea;

// What is moved inside a scroll area. Its children hang down from its own place.
class ScrollContent : public Component {
 public:
  virtual float GetHeight() const = 0;
  // For content that shows only what can be seen.
  virtual void OnScroll() {}
  // Of the last entry that is seen whole, counted from the first one; -1 where there is none.
  virtual int GetLastIndex() const { return -1; }
  virtual const std::vector<Ref<RectFrame>>& GetEntriesRectFrame() const = 0;

  void SetScrollableArea(ScrollableArea& area) { _scrollableArea = &area; }
  ScrollableArea* GetScrollableArea() const { return _scrollableArea.Get(); }

 private:
  Ref<ScrollableArea> _scrollableArea;  // tells itself when it is created
};
}  // namespace game
