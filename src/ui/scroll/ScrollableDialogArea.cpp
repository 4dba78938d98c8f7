/*
 * Turns a sideways drag into swipe callbacks. The start of a touch sets the origin, Scroll reports
 * the distance from it once that passes a threshold, and the end of the touch picks the page.
 */
#include "ui/scroll/ScrollableDialogArea.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"

namespace game {
COMPONENT(ScrollableDialogArea);

void ScrollableDialogArea::Created() {
  ScrollTarget::Created();
  OnTouchStarted = {this, [this](Vec2 at) { _touchStart = at.x; }};
  OnTouchEnded = {this, [this](Vec2) { EndScroll(); }};
}
int ScrollableDialogArea::GetOrder() const {
  return RenderOrder(_scrollableDialogAreaBackground->Layer(), _scrollableDialogAreaBackground->Order());
}

void ScrollableDialogArea::Scroll(Vec2 touchPosition) {
  // While input is locked the origin follows the finger, so the swipe starts from zero when the
  // lock opens.
  if (!_scrollStarted && IsInputLocked()) {
    _touchStart = touchPosition.x;
    return;
  }
  _swipeAmount = (touchPosition.x - _touchStart) / Object().WorldScale().x;
  if (!_scrollStarted) {
    constexpr float scrollThreshold = 0.25f;
    if (std::abs(_swipeAmount) <= scrollThreshold) return;
    _scrollStarted = true;
    _scrollStartTime = Clock::Instance().GameTime();
  }
  OnSwipe(_swipeAmount);
}
void ScrollableDialogArea::EndScroll() {
  if (!std::exchange(_scrollStarted, false)) return;
  const double duration = (Clock::Instance().GameTime() - _scrollStartTime) / _expectedScrollDuration;
  // With the default 0.2 seconds expected, a swipe of 0.1 seconds needs only half the threshold.
  const bool isFar = std::abs(_swipeAmount) >= _swipeThreshold * std::clamp(float(duration), 0.2f, 1.f);
  OnSwipeEnded(!isFar ? 0 : _swipeAmount < 0 ? 1 : -1);
}
}  // namespace game
