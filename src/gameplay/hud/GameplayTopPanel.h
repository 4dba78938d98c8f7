#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class GameplayEventItemCounter;
class GameplayItemHuntContainer;
class GameplayTimer;
class GoalItem;
struct EventItem;

// The panel above the board: what to collect, how much time is left, and the pause button.
class GameplayTopPanel : public Component {
 public:
  void Initialize();
  void FitScreen();
  void Reset();

  // Six views, from left to right.
  const std::vector<Ref<GoalItem>>& GoalItems() const { return _goalItems; }
  GameplayTimer& Timer() const;
  // Where things of that event fly to; null where the panel has no counter for them.
  GameplayEventItemCounter* CounterOf(const EventItem& item) const;
  // Null unless that event runs.
  GameplayItemHuntContainer* ItemHuntContainer() const;

  // For a level that was left in the middle: shows those that have counted something already.
  void TryShowEventCounters();
  void TryCreateItemHuntCounter();

  // Where things fly to.
  Vec3 GetTimerPosition() const;
  Vec3 GetSettingsButtonPosition() const;
  // Where dialogs have their close button, until the subscription ends.
  Subscription KeepOnSettingsButton(SceneObject& button) const;
  Vec3 GetCornerPosition() const { return _cornerReference->Position(); }

 private:
  std::vector<Ref<GoalItem>> _goalItems;
  Ref<GameplayTimer> _gameplayTimer;
  Ref<ActionButton> _pauseButton;
  Ref<TextRenderer> _levelText;
  Ref<SceneObject> _levelContainer, _pauseButtonContainer, _cornerReference;
  Ref<GameplayItemHuntContainer> _gameplayItemHuntContainer;
  FIELDS(Component, _goalItems, _gameplayTimer, _pauseButton, _levelText, _levelContainer, _pauseButtonContainer,
         _cornerReference)
};
}  // namespace game
