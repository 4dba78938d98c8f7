#pragma once
#include "engine/core/Event.h"
#include "engine/drawing/Sorting.h"
#include "engine/physics/Collider.h"
#include "engine/tweens/Tween.h"
#include "ui/interactables/ScrollTarget.h"
#include "ui/scroll/ScrollContent.h"

namespace game {
// What happens at the ends of a list.
enum class ScrollMovement { Unrestricted, Elastic, Clamped };

// A window whose content is longer than it. The finger drags the content, throws it when it lets go, and stops a throw
// when it comes down.
class ScrollableArea : public ScrollTarget {
 public:
  void Created() override;
  void Destroyed() override;

  // Raised with the position of the content, and whether the content is at an end or beyond it.
  Event<float, bool> OnScroll;
  Event<> OnScrollStarted;    // by a finger
  Event<> OnScrollFinished;   // after every drag, throw and movement by code
  Event<> OnInstantScrolled;  // the content has jumped

  bool ScrollStarted() const override { return _scrollStarted; }
  // Stops every movement of the content, also after a throw.
  void StopScroll();
  virtual void ScrollContentToStart() = 0;

  int GetOrder() const override { return RenderOrder(_sortingLayer, _sortingOrder); }
  void SetSortingLayer(SortingLayer layer) { _sortingLayer = layer; }
  void SetExternalElasticityOffset(float offset) { _elasticityOffset = offset; }
  BoxCollider& Window() const { return *_boxCollider; }

 protected:
  virtual void StartScroll(Vec2 touchPosition) = 0;
  virtual void EndScroll(Vec2 touchPosition) = 0;
  // By how much a movement is shortened when the content is that far beyond an end.
  static float Stretch(float distance, float reach, float factor);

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
  // The same for a throw; below the threshold it turns back.
  float _throwElasticityFactor = 0.3f, _throwMoveOffset = 3, _throwMoveDuration = 1.5f,
        _throwMoveAmountThreshold = 0.15f;

  Tween _throwTween, _scrollTween;  // by a finger's force, and by code
  bool _scrollStarted = false;
  FIELDS(ScrollTarget, _content, _boxCollider, _sortingLayer, _sortingOrder, _movementType, _elasticityFactor,
         _elasticityOffset, _elasticityDuration, _forceEnabled, _throwForceTimeMultiplier, _throwForceMultiplier,
         _scrollThreshold, _throwElasticityFactor, _throwMoveOffset, _throwMoveDuration, _throwMoveAmountThreshold)
};
}  // namespace game

template <>
struct engine::EnumNames<game::ScrollMovement> {
  static constexpr std::string_view Names[] = {"Unrestricted", "Elastic", "Clamped"};
};
