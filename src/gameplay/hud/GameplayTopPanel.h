#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class GameplayTimer;
class GoalItem;

// The panel above the board: what to collect, how much time is left, and the pause button.
class GameplayTopPanel : public Component {
 public:
  void Initialize();
  void Reset();

  // Six views, from left to right.
  const std::vector<Ref<GoalItem>>& GoalItems() const { return _goalItems; }
  GameplayTimer& Timer() const;

 private:
  std::vector<Ref<GoalItem>> _goalItems;
  Ref<GameplayTimer> _gameplayTimer;
  FIELDS(Component, _goalItems, _gameplayTimer)
};
}  // namespace game
