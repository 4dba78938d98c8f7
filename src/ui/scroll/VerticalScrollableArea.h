#pragma once
#include <vector>

#include "ui/scroll/ScrollableArea.h"

namespace engine {
class RectFrame;
}

namespace game {
// A list that is pushed up and down. Its position is the content's local y, which grows while the list is pushed up, so
// the "top" anchor is the one that shows the end of the list.
class VerticalScrollableArea : public ScrollableArea {
 public:
  // The position at which the end of the list stands at the lower edge of the window, and the one at which its start
  // stands at the upper edge. They are equal if the whole list fits into the window.
  float TopSlideAnchorPosition() const;
  float BottomSlideAnchorPosition() const;
  bool IsElasticOnTop() const { return Position() >= TopSlideAnchorPosition(); }
  bool IsElasticOnBottom() const { return Position() <= BottomSlideAnchorPosition(); }

  void ScrollContentToStart() override { Jump(BottomSlideAnchorPosition()); }
  void ScrollContentToBottom() { Jump(TopSlideAnchorPosition()); }
  // Moves to the start of the list, or else to its end, within that many seconds.
  void ScrollContentToSide(float duration, bool toTop, Callback<> onComplete = {}, Ease ease = Ease::OutQuad);
  void ScrollContentToEntry(float duration, int index, Ease ease = Ease::OutQuad);

  // Shortens the dialog if the list does not fill its window, and keeps it in the middle of the screen. `around` is what
  // is as tall as the list, such as the panel. Returns by how much things below the list have to move up.
  float FitHeight(const std::vector<Ref<RectFrame>>& around);

 protected:
  Axis Along() const override { return Axis::Y; }
  float LowEnd() const override { return BottomSlideAnchorPosition(); }
  float HighEnd() const override { return TopSlideAnchorPosition(); }
  float FingerFactor() const override;

 private:
  float _externalBottomOffset = 0, _externalTopOffset = 0;  // more room at the ends
  FIELDS(ScrollableArea, _externalBottomOffset, _externalTopOffset)
};

// A list that is also the target mask of its buttons, so that they can be touched only inside its window.
class VerticalScrollableMaskArea : public VerticalScrollableArea {
 protected:
  void SetLayer() override { PutOn(AllLayerName); }
};

// For content that makes its rows when they come into sight.
class PoolableScrollableArea : public VerticalScrollableArea {
 public:
  void Created() override;

 private:
  Subscription _scrolled;
};
class VerticalPoolableScrollableMaskArea : public PoolableScrollableArea {
 protected:
  void SetLayer() override { PutOn(AllLayerName); }
};
}  // namespace game
