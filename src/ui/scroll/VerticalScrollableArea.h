#pragma once
#include <array>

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
  bool IsOnElasticMode() const { return IsElasticOnTop() || IsElasticOnBottom(); }

  void Scroll(Vec2 touchPosition) override;

  // Jumps there without an animation.
  void ScrollContentToStart() override { Jump(BottomSlideAnchorPosition()); }
  void ScrollContentToBottom() { Jump(TopSlideAnchorPosition()); }
  void ScrollContentToPositionImmediate(float position) { Jump(Clamped(position)); }
  void SetScrollPosition(Vec3 localPosition, bool checkElasticMode = false);

  // These move the content within that many seconds. A movement that reaches an end stops there, and then does not call
  // `onComplete`.
  void ScrollContentToSide(float duration, bool toTop, Callback<> onComplete = {}, Ease ease = Ease::OutQuad);
  void ScrollContentToEntry(float duration, int index, Ease ease = Ease::OutQuad);
  void ScrollContentToPosition(float duration, float position, Ease ease = Ease::OutQuad, Callback<> onComplete = {});

 protected:
  void StartScroll(Vec2 touchPosition) override;
  void EndScroll(Vec2 touchPosition) override;

 private:
  float Position() const;
  void SetPosition(float position);
  float Clamped(float position) const;
  float WindowCentre() const;
  void Jump(float position);
  void MoveContent(float amount, bool isThrown);
  void SlideBack(float duration);
  float TakeReleaseSpeed();

  float _externalBottomOffset = 0, _externalTopOffset = 0;  // more room at the ends
  float _lastScrollPositionY = 0;
  struct Move {
    long Frame = -10;
    float Amount = 0;
  };
  std::array<Move, 2> _lastMoves;
  float _throwSpeed = 0;  // for each sixtieth of a second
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
