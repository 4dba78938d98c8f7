#include "ui/scroll/VerticalScrollableArea.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneObject.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(VerticalScrollableArea);
COMPONENT(VerticalScrollableMaskArea);
COMPONENT(PoolableScrollableArea);
COMPONENT(VerticalPoolableScrollableMaskArea);

namespace {
constexpr float HighCap = 1, LowCap = 0.2f;  // of the speed of a throw

// A finger that moves up the screen moves further along a tilted board.
float TiltFactor() {
  const float forward = glm::normalize(InputListener::Direction()).z;
  return std::tan(std::acos(std::clamp(forward, -1.f, 1.f))) + 1;
}
}  // namespace

float VerticalScrollableArea::WindowCentre() const {
  return _boxCollider->Center().y + _boxCollider->Object().LocalPosition().y;
}
float VerticalScrollableArea::BottomSlideAnchorPosition() const {
  return _boxCollider->Size().y / 2 + WindowCentre() + _externalBottomOffset;
}
float VerticalScrollableArea::TopSlideAnchorPosition() const {
  const float end = _externalTopOffset + WindowCentre() + _content->GetHeight() - _boxCollider->Size().y / 2;
  return std::max(end, BottomSlideAnchorPosition());
}
float VerticalScrollableArea::Clamped(float position) const {
  return std::clamp(position, BottomSlideAnchorPosition(), TopSlideAnchorPosition());
}
float VerticalScrollableArea::Position() const {
  return _content->Object().LocalPosition().y;
}
void VerticalScrollableArea::SetPosition(float position) {
  Vec3 place = _content->Object().LocalPosition();
  place.y = position;
  _content->Object().SetLocalPosition(place);
}

void VerticalScrollableArea::StartScroll(Vec2 touchPosition) {
  _lastScrollPositionY = touchPosition.y;
  if (!IsInputLocked()) _throwTween.Kill();
}

void VerticalScrollableArea::Scroll(Vec2 touchPosition) {
  if (!_scrollStarted && IsInputLocked()) {
    _lastScrollPositionY = touchPosition.y;  // a drag begins where the finger is when the lock opens
    return;
  }
  const float amount = (touchPosition.y - _lastScrollPositionY) * TiltFactor();
  if (!_scrollStarted) {
    if (std::abs(amount) <= _scrollThreshold) return;
    _scrollTween.Kill();
    _scrollStarted = true;
    OnScrollStarted();
    if (!_scrollStarted) return;  // somebody has stopped it
  }
  MoveContent(amount, false);
  _lastScrollPositionY = touchPosition.y;
}

void VerticalScrollableArea::MoveContent(float amount, bool isThrown) {
  const float before = Position(), top = TopSlideAnchorPosition(), bottom = BottomSlideAnchorPosition();
  const bool isBeyond = (amount > 0 && before >= top) || (amount < 0 && before <= bottom);
  if (_movementType == ScrollMovement::Elastic && isBeyond) {
    const float distance = std::abs(before - (amount > 0 ? top : bottom));
    amount *= isThrown ? Stretch(distance, _throwMoveOffset, _throwElasticityFactor)
                       : Stretch(distance, _elasticityOffset, _elasticityFactor);
    if (isThrown && std::abs(amount) < _throwMoveAmountThreshold) return SlideBack(_throwMoveDuration);
  }
  const float position = _movementType == ScrollMovement::Clamped ? Clamped(before + amount) : before + amount;
  const long frame = Clock::Instance().FrameNumber();
  _lastMoves[size_t(frame) % 2] = {frame, amount};
  SetPosition(position);
  OnScroll(position, position >= top || position <= bottom);
}

void VerticalScrollableArea::SlideBack(float duration) {
  _throwTween.Kill();
  _throwTween = Tween::MoveLocalTo(_content->Object(), Axis::Y, Clamped(Position()), duration)
                    .SetEase(Ease::OutExpo)
                    .OnUpdate({this, [this] { OnScroll(Position(), true); }})
                    .OnComplete({this, [this] { OnScrollFinished(); }});
}

// A finger that has rested before it was lifted throws nothing.
float VerticalScrollableArea::TakeReleaseSpeed() {
  const long frame = Clock::Instance().FrameNumber();
  float sum = 0;
  for (const Move& move : std::exchange(_lastMoves, {}))
    if (move.Frame >= frame - 2) sum += move.Amount;
  return sum / 2 * _throwForceMultiplier;
}

void VerticalScrollableArea::EndScroll(Vec2) {
  // A tap leaves a movement by code alone, which the tap itself may have begun.
  const bool isFree = _scrollStarted || !_scrollTween.IsActive();
  const bool turnsBack = isFree && _movementType == ScrollMovement::Elastic && IsOnElasticMode();
  if (turnsBack) SlideBack(_elasticityDuration);
  if (!std::exchange(_scrollStarted, false) || !_forceEnabled || turnsBack) return;
  _throwSpeed = TakeReleaseSpeed();
  const float speed = std::min(std::abs(_throwSpeed), HighCap);
  if (speed < LowCap) return OnScrollFinished();
  const auto move = [this] { MoveContent(_throwSpeed * Clock::Instance().FrameTime() * 60, true); };
  _throwTween = Tween::To(
                    this, [this] { return _throwSpeed; }, [this](float now) { _throwSpeed = now; }, 0,
                    speed * _throwForceTimeMultiplier)
                    .SetEase(Ease::OutExpo)
                    .OnUpdate({this, move})
                    .OnComplete({this, [this] { OnScrollFinished(); }});
}

void VerticalScrollableArea::Jump(float position) {
  StopScroll();
  SetPosition(position);
  OnScroll(position, false);
  OnScrollFinished();
  OnInstantScrolled();
}
void VerticalScrollableArea::SetScrollPosition(Vec3 localPosition, bool checkElasticMode) {
  if (checkElasticMode) localPosition.y = Clamped(localPosition.y);
  _content->Object().SetLocalPosition(localPosition);
  OnScroll(localPosition.y, false);
}

void VerticalScrollableArea::ScrollContentToSide(float duration, bool toTop, Callback<> onComplete, Ease ease) {
  _scrollTween.Kill();
  StopScroll();
  const float side = toTop ? BottomSlideAnchorPosition() : TopSlideAnchorPosition();
  _scrollTween = Tween::MoveLocalTo(_content->Object(), Axis::Y, side, duration)
                     .SetEase(ease)
                     .OnUpdate({this, [this] { OnScroll(Position(), false); }})
                     .OnComplete({this, [this, onComplete] {
                                    OnScrollFinished();
                                    onComplete();
                                  }});
}
void VerticalScrollableArea::ScrollContentToEntry(float duration, int index, Ease ease) {
  ScrollContentToPosition(duration, -_content->GetEntriesRectFrame().at(size_t(index))->Object().LocalPosition().y,
                          ease);
}
void VerticalScrollableArea::ScrollContentToPosition(float duration, float position, Ease ease, Callback<> onComplete) {
  _scrollTween.Kill();
  StopScroll();
  const bool goesUp = position > Position();
  const auto stopAtEnd = [this, goesUp] {
    const float end = goesUp ? TopSlideAnchorPosition() : BottomSlideAnchorPosition();
    if (goesUp ? Position() >= end : Position() <= end) {
      SetPosition(end);
      _scrollTween.Kill();
      OnScrollFinished();
    }
    OnScroll(Position(), false);
  };
  _scrollTween = Tween::MoveLocalTo(_content->Object(), Axis::Y, position, duration)
                     .SetEase(ease)
                     .OnUpdate({this, stopAtEnd})
                     .OnComplete({this, [this, onComplete] {
                                    onComplete();
                                    OnScrollFinished();
                                  }});
}

void PoolableScrollableArea::Created() {
  VerticalScrollableArea::Created();
  _scrolled = OnScroll.Subscribe({this, [this](float, bool) { _content->OnScroll(); }});
}
}  // namespace game
