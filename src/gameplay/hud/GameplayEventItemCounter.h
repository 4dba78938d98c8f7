#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class MarathonKeyIcon;

// What an event has gained in this level. Hidden until there is something; the number grows only when an item arrives
// that was seen to fly here.
class GameplayEventItemCounter : public Component {
 public:
  virtual void Initialize();
  virtual void Reset();
  // Of the event, less what is still on its way.
  virtual int GetCurrentGainedProgress() const = 0;

  // An item has begun to fly here, or has arrived.
  void IncreaseDelayedCount() { ++_delayedCount; }
  void DecreaseDelayedCount() { --_delayedCount; }
  void ShowCounterIfRequired();
  void UpdateCounter();
  Vec3 GetIconPosition() const;

 protected:
  int DelayedCount() const { return _delayedCount; }

 private:
  Ref<TextRenderer> _counterText;
  Ref<SpriteRenderer> _iconSprite;
  int _delayedCount = 0;
  FIELDS(Component, _counterText, _iconSprite)
};

class GameplayMarathonCounter : public GameplayEventItemCounter {
 public:
  void Initialize() override;
  void Reset() override;
  int GetCurrentGainedProgress() const override;

 private:
  Ref<MarathonKeyIcon> _keyIcon;
  FIELDS(GameplayEventItemCounter, _keyIcon)
};
class GameplayTeamChestCounter : public GameplayEventItemCounter {
 public:
  int GetCurrentGainedProgress() const override;
};
class GameplayTeamBattleCounter : public GameplayEventItemCounter {
 public:
  int GetCurrentGainedProgress() const override;
};
}  // namespace game
