#include "ui/scroll/HorizontalScrollableArea.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(HorizontalScrollableArea);
COMPONENT(HorizontalLeftPivotedScrollableArea);

float HorizontalScrollableArea::LeftSlideAnchorPosition() const {
  return LeftSlideRawAnchorPosition() + WindowCentre().x + _externalLeftOffset;
}
float HorizontalScrollableArea::RightSlideAnchorPosition() const {
  const float right = RightSlideRawAnchorPosition() + WindowCentre().x + _externalRightOffset;
  return std::max(right, LeftSlideAnchorPosition());
}
void HorizontalScrollableArea::ScrollContentToSide(float duration, bool toLeft, Callback<> onComplete, Ease ease) {
  MoveToEnd(toLeft ? LeftSlideAnchorPosition() : RightSlideAnchorPosition(), duration, std::move(onComplete), ease);
}
}  // namespace game
