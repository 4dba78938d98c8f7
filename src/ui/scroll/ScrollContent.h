#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ScrollableArea;

// The object that a scroll area moves. Its entries are laid out from its position: downwards in a vertical area, to the
// right in a horizontal one.
class ScrollContent : public Component {
 public:
  // The length of the content. In a horizontal area it is the width.
  virtual float GetHeight() const = 0;
  // Called after each movement. Content that makes only its visible rows overrides it.
  virtual void OnScroll() {}
  // The index, counted from the first entry, of the last entry in sight; -1 when there is none.
  virtual int GetLastIndex() const { return -1; }
  virtual int EntryCount() const = 0;
  // The middle of the entry, relative to the content, also if the entry has no view at present.
  virtual Vec2 EntryPosition(int index) const = 0;

  void SetScrollableArea(ScrollableArea& area);
  ScrollableArea* GetScrollableArea() const;

 private:
  Ref<ScrollableArea> _scrollableArea;  // sets itself when it is created
};
}  // namespace game
