#pragma once
#include "ui/scroll/ScrollableArea.h"

namespace game {
// A row that is pushed sideways. This class is for rows that are shorter than the window and can be moved inside it.
class HorizontalScrollableArea : public ScrollableArea {
 public:
  // How far left the content can go, and how far right, which is its start.
  float LeftSlideAnchorPosition() const;
  float RightSlideAnchorPosition() const;

  void ScrollContentToStart() override { Jump(RightSlideAnchorPosition()); }
  // Moves as far left or right as it goes, within that many seconds.
  void ScrollContentToSide(float duration, bool toLeft, Callback<> onComplete = {}, Ease ease = Ease::OutQuad);
  // Slides to this position. A touch stops the slide.
  void ScrollContentWithTween(float position, float duration) { SlideTo(Clamped(position), duration); }

 protected:
  Axis Along() const override { return Axis::X; }
  float LowEnd() const override { return LeftSlideAnchorPosition(); }
  float HighEnd() const override { return RightSlideAnchorPosition(); }
  // The same anchors for a window in the middle and without offsets.
  virtual float LeftSlideRawAnchorPosition() const { return -_boxCollider->Size().x / 2; }
  virtual float RightSlideRawAnchorPosition() const { return _boxCollider->Size().x / 2 - _content->GetHeight(); }

 private:
  float _externalLeftOffset = 0, _externalRightOffset = 0;
  FIELDS(ScrollableArea, _externalLeftOffset, _externalRightOffset)
};

// For rows that are longer than the window.
class HorizontalLeftPivotedScrollableArea : public HorizontalScrollableArea {
 protected:
  float LeftSlideRawAnchorPosition() const override { return HorizontalScrollableArea::RightSlideRawAnchorPosition(); }
  float RightSlideRawAnchorPosition() const override { return HorizontalScrollableArea::LeftSlideRawAnchorPosition(); }
};
}  // namespace game
