#pragma once
#include <vector>

#include "engine/scene/RectFrame.h"
#include "engine/tweens/Tween.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// A list whose rows are all there, one below the other, each as high as its RectFrame.
class VerticalDefaultScrollContent : public ScrollContent {
 public:
  void Started() override;
  void Destroyed() override;

  int ChildCount() const { return int(_children.size()); }
  const std::vector<Ref<RectFrame>>& GetEntriesRectFrame() const { return _children; }
  // Adds the child at the end, or at `index`. The latter lays out the whole list anew and drops the added space.
  void AddChild(RectFrame& child, int index = -1);
  void AddSpace(float amount) { _contentSize += amount; }
  // Keeps the object itself. With an animation, the rows below move up; otherwise they stay where they are.
  void RemoveChild(RectFrame& child, bool withAnimation, Callback<> onComplete = {});
  void RemoveAllChildren(bool destroy = false);
  // The new one takes the place of the old one, whose object is destroyed.
  void ReplaceChild(RectFrame& child, RectFrame& newChild);

  bool IsLastEntryInsideScrollableArea() const { return !_children.empty() && IsInside(*_children.back()); }
  float GetHeight() const override { return _contentSize; }
  int GetLastIndex() const override;
  int EntryCount() const override { return ChildCount(); }
  Vec2 EntryPosition(int index) const override;

 private:
  void Append(RectFrame& child);
  bool IsInside(const RectFrame& child) const;

  bool _scrollToTopOnStart = true;
  float _contentSize = 0;
  std::vector<Ref<RectFrame>> _children;
  Sequence _removal;
  FIELDS(ScrollContent, _scrollToTopOnStart)
};
}  // namespace game
