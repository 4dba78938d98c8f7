#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// What an event has gained in this level. Hidden until there is something; the number grows only when an item arrives
// that was seen to fly here.
class GameplayEventItemCounter : public Component {
 public:
  virtual void Initialize();
  virtual void Reset();
  // Of the event, less what is still on its way.
  int GetCurrentGainedProgress() const;
  // Of the things that fly here; where an event has several kinds, any of them.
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
