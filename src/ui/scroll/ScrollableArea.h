#pragma once
#include <algorithm>
#include <array>

#include "engine/core/Event.h"
#include "engine/drawing/Sorting.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tween.h"
#include "ui/interactables/ScrollTarget.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// What happens at the ends of a list.
enum class ScrollMovement { Unrestricted, Elastic, Clamped };

// A window whose content is longer than it. The finger drags the content along one axis, throws it when it lets go, and
// stops a throw when it comes down.
class ScrollableArea : public ScrollTarget {
 public:
  void Created() override;
  void Destroyed() override;

  // Raised with the position of the content, and whether the content is at an end or beyond it.
  Event<float, bool> OnScroll;
  Event<> OnScrollStarted;    // by a finger
  Event<> OnScrollFinished;   // after every drag, throw and movement by code
  Event<> OnInstantScrolled;  // the content has jumped

  void Scroll(Vec2 touchPosition) override;
  bool ScrollStarted() const override { return _scrollStarted; }
  bool ScrollsToTheSide() const override { return Along() == Axis::X; }
  // Stops every movement of the content, also after a throw.
  void StopScroll();
  // Content that has become shorter calls this, so that the player does not look at the empty room behind its end.
  void ReturnToEnd();

  // These jump there without an animation.
  virtual void ScrollContentToStart() = 0;
  void ScrollContentToPositionImmediate(float position) { Jump(Clamped(position)); }
  void SetScrollPosition(Vec3 localPosition, bool checkElasticMode = false);
  // Moves the content within that many seconds. A movement that reaches an end stops there, and then does not call
  // `onComplete`.
  void ScrollContentToPosition(float duration, float position, Ease ease = Ease::OutQuad, Callback<> onComplete = {});

  // The content is at an end, or beyond it.
  bool IsOnElasticMode() const { return Position() <= LowEnd() || Position() >= HighEnd(); }

  int GetOrder() const override { return RenderOrder(_sortingLayer, _sortingOrder); }
  void SetSortingLayer(SortingLayer layer) { _sortingLayer = layer; }
  void AddSortingOffset(int offset) { _sortingOrder += offset; }
  void SetExternalElasticityOffset(float offset) { _elasticityOffset = offset; }
  BoxCollider& Window() const { return *_boxCollider; }
  // The middle of the window, in the space of the content's parent.
  Vec2 WindowCentre() const;

 protected:
  // The axis on which the content moves. All positions here are the content's local ones on this axis.
  virtual Axis Along() const = 0;
  // The lowest and the highest position of the content. They are equal if all of it fits into the window.
  virtual float LowEnd() const = 0;
  virtual float HighEnd() const = 0;
  // How far the content goes for each unit of the finger.
  virtual float FingerFactor() const { return 1; }
  virtual void StartScroll(Vec2 touchPosition);
  // The touch has ended; `hasScrolled` unless it was a tap.
  virtual void EndScroll(Vec2 touchPosition, bool hasScrolled);

  float Position() const { return _content->Object().LocalPosition()[int(Along())]; }
  float Clamped(float position) const { return std::clamp(position, LowEnd(), HighEnd()); }
  void Jump(float position);
  // Slides to this position. The next touch stops the slide.
  void SlideTo(float position, float duration);
  void MoveToEnd(float end, float duration, Callback<> onComplete, Ease ease);

  Ref<ScrollContent> _content;
  Ref<BoxCollider> _boxCollider;
  SortingLayer _sortingLayer = SortingLayer::UI;
  int _sortingOrder = 0;
  ScrollMovement _movementType = ScrollMovement::Clamped;
  // A drag beyond an end: how it is held back, how far it can go, and the way back in seconds.
  float _elasticityFactor = 0.1f, _elasticityOffset = 5, _elasticityDuration = 1;
  bool _forceEnabled = true;  // letting go throws the content
  float _throwForceTimeMultiplier = 6, _throwForceMultiplier = 0.6f;
  float _scrollThreshold = 0.25f;  // how far the finger goes before it drags
  // The same for a throw beyond an end. When it moves the content less than the threshold, the content turns back.
  float _throwElasticityFactor = 0.3f, _throwMoveOffset = 3, _throwMoveDuration = 1.5f,
        _throwMoveAmountThreshold = 0.15f;

 private:
  void SetPosition(float position);
  // Whether the window shows the empty room behind the end, because the content has become shorter.
  bool IsBehindEnd() const;
  // Ends a throw or a movement by code.
  void Rest();
  void MoveContent(float amount, bool isThrown);
  float TakeReleaseSpeed();

  Tween _throwTween, _scrollTween;  // after the finger has let go, and by code
  bool _scrollStarted = false, _isSettling = false;
  float _lastTouch = 0, _settled = 0;
  struct Move {
    long Frame = -10;
    float Speed = 0;
  };
  std::array<Move, 2> _lastMoves;
  float _throwSpeed = 0;
  FIELDS(ScrollTarget, _content, _boxCollider, _sortingLayer, _sortingOrder, _movementType, _elasticityFactor,
         _elasticityOffset, _elasticityDuration, _forceEnabled, _throwForceTimeMultiplier, _throwForceMultiplier,
         _scrollThreshold, _throwElasticityFactor, _throwMoveOffset, _throwMoveDuration, _throwMoveAmountThreshold)
};
}  // namespace game

template <>
struct engine::EnumNames<game::ScrollMovement> {
  static constexpr std::string_view Names[] = {"Unrestricted", "Elastic", "Clamped"};
};
