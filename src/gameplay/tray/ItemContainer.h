#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class Collider;
}

namespace game {
// One cell of the tray: the place of an item, the shadow below it, and how the cell gives way under it.
class ItemContainer : public Component {
 public:
  void Initialize(int index);
  int Index() const { return _index; }
  float PositionX() const { return Object().Position().x; }
  // Where an item of this cell stands.
  Vec3 GetChildPosition() const { return _itemParent->Position(); }
  // Keeps the item's place in the world.
  void SetAsChild(SceneObject& item) { item.SetParent(_itemParent.Get()); }

  // Adapts the shadow to the nearest thing above the cell, at once or a little with each frame.
  void UpdateShadow(bool smoothUpdate);

  // An item lands in the cell.
  void PlayHitSequence(float hitStrength, float flashStrength);
  // The cell throws its item up.
  Sequence PlayJumpSequence(float hitMultiplier);
  void PlayUndoBoosterSequence(float delay, float hitMultiplier);
  // Blinks, because it is the last free cell.
  void StartWarningLoopSequence();
  void StopWarningLoopSequence();
  void Reset();

  void Destroyed() override;

 private:
  void PlayWarningLoop();
  void ClearShine() { _shine->SetColour({0, 0, 0, 0}); }
  // Relative to the cell's own place, in shares of the strength.
  struct Step {
    float Height = 0, Depth = 0, Seconds = 0;
  };
  Sequence& Swing(float strength, Ease firstEase, std::initializer_list<Step> steps);

  Ref<SpriteRenderer> _shadow, _shine;
  Ref<SceneObject> _itemParent, _animator;
  int _index = 0;
  Vec3 _containerStartPos{0};
  bool _playWarningLoop = false;
  Sequence _moveSequence, _shineSequence;
  std::array<Collider*, 4> _colliders{};
  FIELDS(Component, _shadow, _shine, _itemParent, _animator)
};
}  // namespace game
