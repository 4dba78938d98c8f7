#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "ui/interactables/ScrollTarget.h"

namespace game {
// Tells a dialog how a finger swipes over it sideways.
class ScrollableDialogArea final : public ScrollTarget {
 public:
  void Created() override;
  bool ScrollStarted() const override { return _scrollStarted; }
  void Scroll(Vec2 touchPosition) override;
  int GetOrder() const override;

  // How far the finger has gone to the right, in the area's own units.
  Callback<float> OnSwipe;
  // Called with 1 to go to the next page, -1 to the one before, or 0 to go back. A quick swipe may be shorter than the
  // threshold, down to a fifth of it.
  Callback<int> OnSwipeEnded;
  void SetSwipeThreshold(float threshold) { _swipeThreshold = threshold; }

 protected:
  void SetLayer() override { PutOn(AllLayerName); }

 private:
  void EndScroll();

  Ref<SpriteRenderer> _scrollableDialogAreaBackground;
  float _expectedScrollDuration = 0.2f;
  bool _scrollStarted = false;
  float _touchStart = 0, _swipeAmount = 0, _swipeThreshold = 0;
  double _scrollStartTime = 0;
  FIELDS(ScrollTarget, _scrollableDialogAreaBackground, _expectedScrollDuration)
};
}  // namespace game
