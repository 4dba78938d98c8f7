#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/RectFrame.h"
#include "foundation/Namespace.h"

namespace game {
class ScrollableArea;

// The object that a scroll area moves. Its children are laid out downwards from its position.
class ScrollContent : public Component {
 public:
  virtual float GetHeight() const = 0;
  // Called after each movement. Content that makes only its visible rows overrides it.
  virtual void OnScroll() {}
  // The index, counted from the first entry, of the last entry that is completely visible; -1 when there is none.
  virtual int GetLastIndex() const { return -1; }
  virtual const std::vector<Ref<RectFrame>>& GetEntriesRectFrame() const = 0;

  void SetScrollableArea(ScrollableArea& area) { _scrollableArea = &area; }
  ScrollableArea* GetScrollableArea() const { return _scrollableArea.Get(); }

 private:
  Ref<ScrollableArea> _scrollableArea;  // tells itself when it is created
};
}  // namespace game
