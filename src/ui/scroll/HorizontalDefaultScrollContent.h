#pragma once
#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "foundation/containers/PriorityList.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// A row whose entries stand side by side, each as wide as its RectFrame was when it was added. Entries of a higher
// priority stand further left, those of equal priority in the order in which they were added. Entries cannot be
// removed, and must live as long as the row.
class HorizontalDefaultScrollContent : public ScrollContent {
 public:
  void Started() override;

  void AddChild(RectFrame& rectFrame, int priority = 0);
  // Room on both sides of each entry, for example so that each fills the screen.
  void SetSpaceAround(float space);
  Event<> OnEntryAdded;

  float GetHeight() const override { return _contentSize; }
  int EntryCount() const override { return _children.Count(); }
  Vec2 EntryPosition(int index) const override { return _children[index].View->Object().LocalPosition(); }

 private:
  struct Entry {
    Ref<RectFrame> View;
    float Width;  // before a press shrinks the entry
  };
  void RecalculateContentPositions();

  bool _scrollToLeftOnStart = true;
  float _spaceAround = 0;
  PriorityList<Entry> _children;
  float _contentSize = 0;
  FIELDS(ScrollContent, _scrollToLeftOnStart, _spaceAround)
};
}  // namespace game
