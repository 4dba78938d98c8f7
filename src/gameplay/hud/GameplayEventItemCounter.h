#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// Shows what the player has gained for an event in this level. Hidden while that is nothing. The number grows when an
// item arrives here, not when it is tapped.
class GameplayEventItemCounter : public Component {
 public:
  virtual void Initialize();
  virtual void Reset();
  // What the event has gained, without the items that are still on their way.
  int GetCurrentGainedProgress() const;
  // The type of the items that fly here; any of them if the event has several.
  int ItemType() const { return _itemType; }

  // An item has begun to fly here, or has arrived.
  void IncreaseDelayedCount() { ++_delayedCount; }
  void DecreaseDelayedCount() { --_delayedCount; }
  void ShowCounterIfRequired();
  void UpdateCounter();
  Vec3 GetIconPosition() const;

 private:
  Ref<TextRenderer> _counterText;
  Ref<SpriteRenderer> _iconSprite;
  int _itemType = 0, _delayedCount = 0;
  FIELDS(Component, _counterText, _iconSprite, _itemType)
};
}  // namespace game
