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
  // The counter to which items of that event fly; null if the panel has none.
  GameplayEventItemCounter* CounterOf(const EventItem& item) const;
  // Null unless the item hunt runs.
  GameplayItemHuntContainer* ItemHuntContainer() const;

  // For a resumed level: shows the counters that have counted something already.
  void TryShowEventCounters();
  void TryCreateItemHuntCounter();

  // Where things fly to.
  Vec3 GetTimerPosition() const;
  Vec3 GetSettingsButtonPosition() const;
  // Keeps a dialog's close button where the settings button is, until the subscription ends.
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
