#pragma once
#include "ui/scroll/ScrollableArea.h"

namespace game {
// A list that is pushed up and down. Its positions are the content's own height below the area: it grows while the list
// is pushed up, so the "top" of the slide shows the end of the list.
class VerticalScrollableArea : public ScrollableArea {
 public:
  // The end of the list stands at the lower edge of the window, or its start at the upper one. Both are the same where
  // all of it can be seen.
  float TopSlideAnchorPosition() const;
  float BottomSlideAnchorPosition() const;
  bool IsElasticOnTop() const { return Position() >= TopSlideAnchorPosition(); }
  bool IsElasticOnBottom() const { return Position() <= BottomSlideAnchorPosition(); }

  void ScrollContentToStart() override { Jump(BottomSlideAnchorPosition()); }
  void ScrollContentToBottom() { Jump(TopSlideAnchorPosition()); }
  // Moves to the start of the list, or else to its end, within that many seconds.
  void ScrollContentToSide(float duration, bool toTop, Callback<> onComplete = {}, Ease ease = Ease::OutQuad);
  void ScrollContentToEntry(float duration, int index, Ease ease = Ease::OutQuad);

 protected:
  Axis Along() const override { return Axis::Y; }
  float LowEnd() const override { return BottomSlideAnchorPosition(); }
  float HighEnd() const override { return TopSlideAnchorPosition(); }
  float FingerFactor() const override;

 private:
  float _externalBottomOffset = 0, _externalTopOffset = 0;  // more room at the ends
  FIELDS(ScrollableArea, _externalBottomOffset, _externalTopOffset)
};

// Its window also clips the touches of what lies in the list, as the target mask of its buttons.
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
