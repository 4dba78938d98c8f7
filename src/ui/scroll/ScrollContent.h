#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ScrollableArea;

// The object that a scroll area moves. Its entries are laid out from its position: downwards in a vertical area, to the
// right in a horizontal one.
class ScrollContent : public Component {
 public:
  // How long it is, in a horizontal area from left to right.
  virtual float GetHeight() const = 0;
  // Called after each movement. Content that makes only its visible rows overrides it.
  virtual void OnScroll() {}
  // The index, counted from the first entry, of the last entry in sight; -1 when there is none.
  virtual int GetLastIndex() const { return -1; }
  virtual int EntryCount() const = 0;
  // Where the middle of that entry stands below the content, also when nothing is drawn of it at present.
  virtual Vec2 EntryPosition(int index) const = 0;

  void SetScrollableArea(ScrollableArea& area);
  ScrollableArea* GetScrollableArea() const;

 private:
  Ref<ScrollableArea> _scrollableArea;  // tells itself when it is created
};
}  // namespace game
