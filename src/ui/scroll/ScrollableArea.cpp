#include "ui/scroll/ScrollableArea.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace game {
namespace {
constexpr float HighCap = 1, LowCap = 0.2f;  // of the speed of a throw
constexpr float MostSettling = 0.35f;        // of a fingertip that comes down, about 3 % of the screen's width
constexpr float LeastDrag = 0.15f;           // once it has settled; with more, short flicks would press buttons

// By how much a movement is shortened when the content is that far beyond an end.
float Stretch(float distance, float reach, float factor) {
  const float beyond = std::min(distance, reach);
  return beyond <= 0 ? 1 : std::clamp((reach - beyond) * factor, 0.f, 1.f);
}
// Speeds are in units per sixtieth of a second, whatever the frame rate.
float SixtiethsOfFrame() {
  return std::max(Clock::Instance().FrameTime(), 0.001f) * 60;
}
}  // namespace

void ScrollableArea::Created() {
  ScrollTarget::Created();
  _content->SetScrollableArea(*this);
  OnTouchStarted = {this, [this](Vec2 at) { StartScroll(at); }};
  OnTouchEnded = {this, [this](Vec2 at) { EndScroll(at, std::exchange(_scrollStarted, false)); }};
}
void ScrollableArea::Destroyed() {
  _throwTween.Kill();
  _scrollTween.Kill();
}

Vec2 ScrollableArea::WindowCentre() const {
  return _content->Object().Parent()->ToLocal(_boxCollider->Object().ToWorld(_boxCollider->Center()));
}
void ScrollableArea::SetPosition(float position) {
  Vec3 place = _content->Object().LocalPosition();
  place[int(Along())] = position;
  _content->Object().SetLocalPosition(place);
}

void ScrollableArea::StartScroll(Vec2 touchPosition) {
  _lastTouch = touchPosition[int(Along())];
  _isSettling = true;
  _settled = 0;
  if (!IsInputLocked()) _throwTween.Kill();
}

void ScrollableArea::Scroll(Vec2 touchPosition) {
  const float touch = touchPosition[int(Along())];
  if (!_scrollStarted && IsInputLocked()) {
    _lastTouch = touch;  // a drag begins where the finger is when the lock opens
    return;
  }
  const float amount = (touch - _lastTouch) * FingerFactor();
  if (!_scrollStarted) {
    // With its first move a fingertip settles, which is no drag yet. It may also go back to where it came down.
    if (std::exchange(_isSettling, false) && std::abs(amount) <= MostSettling) _settled = amount;
    if (std::abs(amount) <= _scrollThreshold || std::abs(amount - _settled) <= LeastDrag) return;
    _scrollTween.Kill();
    _scrollStarted = true;
    OnScrollStarted();
    if (!_scrollStarted) return;  // a listener has stopped it
  }
  MoveContent(amount, false);
  _lastTouch = touch;
}

void ScrollableArea::MoveContent(float amount, bool isThrown) {
  const float before = Position(), high = HighEnd(), low = LowEnd();
  const bool isBeyond = (amount > 0 && before >= high) || (amount < 0 && before <= low);
  if (_movementType == ScrollMovement::Elastic && isBeyond) {
    const float distance = std::abs(before - (amount > 0 ? high : low));
    amount *= isThrown ? Stretch(distance, _throwMoveOffset, _throwElasticityFactor)
                       : Stretch(distance, _elasticityOffset, _elasticityFactor);
    if (isThrown && std::abs(amount) < _throwMoveAmountThreshold) return SlideTo(Clamped(before), _throwMoveDuration);
  }
  const float position = _movementType == ScrollMovement::Clamped ? Clamped(before + amount) : before + amount;
  const long frame = Clock::Instance().FrameNumber();
  _lastMoves[size_t(frame) % 2] = {frame, amount / SixtiethsOfFrame()};
  SetPosition(position);
  OnScroll(position, position >= high || position <= low);
}

void ScrollableArea::SlideTo(float position, float duration) {
  _throwTween.Kill();
  _throwSpeed = 0;
  const auto raise = [this] { OnScroll(Position(), true); };
  _throwTween = Tween::MoveLocalTo(_content->Object(), Along(), position, duration)
                    .SetEase(Ease::OutExpo)
                    .OnUpdate({this, raise})
                    .OnComplete({this, [this] { OnScrollFinished(); }});
}

// A finger that has rested before it was lifted throws nothing.
float ScrollableArea::TakeReleaseSpeed() {
  const long frame = Clock::Instance().FrameNumber();
  float sum = 0;
  for (const Move& move : std::exchange(_lastMoves, {}))
    if (move.Frame >= frame - 2) sum += move.Speed;
  return sum / 2 * _throwForceMultiplier;
}

void ScrollableArea::EndScroll(Vec2, bool hasScrolled) {
  // A tap does not stop a movement by code, because the tap itself may have started it.
  const bool isFree = hasScrolled || !_scrollTween.IsActive();
  const bool isBeyond = _movementType == ScrollMovement::Elastic ? IsOnElasticMode() : IsBehindEnd();
  if (isFree && isBeyond) return SlideTo(Clamped(Position()), _elasticityDuration);
  if (!hasScrolled || !_forceEnabled) return;
  _throwSpeed = TakeReleaseSpeed();
  const float speed = std::min(std::abs(_throwSpeed), HighCap);
  if (speed < LowCap) return OnScrollFinished();
  const auto move = [this] { MoveContent(_throwSpeed * SixtiethsOfFrame(), true); };
  _throwTween = Tween::To(this, [this] { return _throwSpeed; }, [this](float now) { _throwSpeed = now; }, 0,
                          speed * _throwForceTimeMultiplier)
                    .SetEase(Ease::OutExpo)
                    .OnUpdate({this, move})
                    .OnComplete({this, [this] { Rest(); }});
}

void ScrollableArea::StopScroll() {
  _scrollStarted = false;
  _throwTween.Kill();
}
bool ScrollableArea::IsBehindEnd() const {
  return _movementType != ScrollMovement::Unrestricted && Clamped(Position()) != Position();
}
// Redirects a slide to the new end. Other movements check for the end themselves when they are over.
void ScrollableArea::ReturnToEnd() {
  const bool isThrown = _throwTween.IsActive() && _throwSpeed != 0;
  const bool isMoving = _scrollStarted || isThrown || _scrollTween.IsActive();
  if (!isMoving && IsBehindEnd()) SlideTo(Clamped(Position()), _elasticityDuration);
}
void ScrollableArea::Rest() {
  _throwTween.Kill();
  _scrollTween.Kill();
  ReturnToEnd();
  OnScrollFinished();
}
void ScrollableArea::Jump(float position) {
  StopScroll();
  SetPosition(position);
  OnScroll(position, false);
  OnScrollFinished();
  OnInstantScrolled();
}
void ScrollableArea::SetScrollPosition(Vec3 localPosition, bool checkElasticMode) {
  float& position = localPosition[int(Along())];
  if (checkElasticMode) position = Clamped(position);
  _content->Object().SetLocalPosition(localPosition);
  OnScroll(position, false);
}

void ScrollableArea::MoveToEnd(float end, float duration, Callback<> onComplete, Ease ease) {
  _scrollTween.Kill();
  StopScroll();
  const auto raise = [this] { OnScroll(Position(), false); };
  const auto finish = [this, onComplete] {
    Rest();
    onComplete();
  };
  _scrollTween = Tween::MoveLocalTo(_content->Object(), Along(), end, duration)
                     .SetEase(ease)
                     .OnUpdate({this, raise})
                     .OnComplete({this, finish});
}
void ScrollableArea::ScrollContentToPosition(float duration, float position, Ease ease, Callback<> onComplete) {
  _scrollTween.Kill();
  StopScroll();
  const bool goesUp = position > Position();
  const auto stopAtEnd = [this, goesUp] {
    const float end = goesUp ? HighEnd() : LowEnd();
    if (goesUp ? Position() >= end : Position() <= end) {
      SetPosition(end);
      _scrollTween.Kill();
      OnScrollFinished();
    }
    OnScroll(Position(), false);
  };
  const auto end = [this, onComplete] {
    onComplete();
    OnScrollFinished();
  };
  _scrollTween = Tween::MoveLocalTo(_content->Object(), Along(), position, duration)
                     .SetEase(ease)
                     .OnUpdate({this, stopAtEnd})
                     .OnComplete({this, end});
}
}  // namespace game
