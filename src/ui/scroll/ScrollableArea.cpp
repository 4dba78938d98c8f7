#include "ui/scroll/ScrollableArea.h"

#include <algorithm>

namespace game {
void ScrollableArea::Created() {
  ScrollTarget::Created();
  _content->SetScrollableArea(*this);
  OnTouchStarted = {this, [this](Vec2 at) { StartScroll(at); }};
  OnTouchEnded = {this, [this](Vec2 at) { EndScroll(at); }};
}
void ScrollableArea::Destroyed() {
  _throwTween.Kill();
  _scrollTween.Kill();
}

void ScrollableArea::StopScroll() {
  _scrollStarted = false;
  _throwTween.Kill();
}

float ScrollableArea::Stretch(float distance, float reach, float factor) {
  const float beyond = std::min(distance, reach);
  return beyond <= 0 ? 1 : std::clamp((reach - beyond) * factor, 0.f, 1.f);
}
}  // namespace game
