#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/Task.h"

namespace engine {
class TextRenderer;
}

namespace game {
class PoolableParticle;

// One goal in the top panel: a card with the item's picture and how many are still wanted. It shakes with each that is
// collected, and turns over and leaves when it is complete.
class GoalItem : public Component {
 public:
  void Initialize(int itemType, int count);
  int ItemType() const { return _itemType; }
  int Count() const { return _count; }

  void SetSortingOrder(int order);
  void AddSortingOffset(int offset);
  void Show(bool show) { Object().SetActive(show); }

  void Increase();
  // True when it is complete now.
  bool Decrease();

  void PlayAppearSequence(float targetX, int index);
  void AppearInstant(float targetX);
  void PlayRepositionSequence(float targetX);
  // Ends the running animation.
  void Reset();
  void Destroyed() override { Reset(); }

 private:
  void ShowFront(bool isFront);
  void UpdateView();
  void PlayHitSequence();
  void PlayCompleteSequence();
  void OnCompletePlayed();
  Routine LoadGoalSprite(int itemType);

  Ref<TextRenderer> _countText;
  Ref<SpriteRenderer> _goalSprite;
  Ref<SceneObject> _checkmark, _front, _back, _particleHolder;
  Sequence _sequence;
  int _itemType = -1, _count = 0;
  int _sortingOrder = 0;  // the lowest among its renderers
  Ref<PoolableParticle> _completeParticle;
  Task _countParticleRecycleTask, _creationTask;
  LockHold _completing;
  FIELDS(Component, _countText, _goalSprite, _checkmark, _front, _back, _particleHolder)
};
}  // namespace game
