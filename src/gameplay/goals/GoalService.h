#pragma once
#include <map>
#include <vector>

#include "foundation/scopes/Service.h"
#include "gameplay/goals/GoalFilter.h"
#include "levels/data/LevelMessages.h"

namespace game {
class GoalItem;

// What the player has to collect. A goal counts down when an item leaves the board, not when it is matched, and stays
// complete once its count is 0.
class GoalService final : public Service<GoalService, ServiceScopeType::LevelSessionScope> {
 public:
  static constexpr int MaxGoalCount = 6;

  void CreateGoals(const LevelData& levelData);
  void ShowGoals(bool animated);
  // Before the level is tried again.
  void ResetService();

  void DecreaseGoal(int itemType);
  void IncreaseGoal(int itemType);

  // Whether the goal of this type is still open.
  bool IsGoalTypeExist(int itemType) const { return FindOpen(itemType); }
  bool Passes(GoalFilter filter, int itemType) const {
    return filter == GoalFilter::All || IsGoalTypeExist(itemType) == (filter == GoalFilter::Goals);
  }
  // The same for an open or a complete goal.
  bool IsGoal(int itemType) const;
  int GetGoalCount(int itemType) const;
  bool DoesRemainingGoalExist() const;
  // None of the open goals has an item on the board any more.
  bool DoesAllGoalsWillBeDestroyed() const;
  int GetTotalRemainingGoalCount() const;
  // -1 when there is none.
  int GetRandomGoalType() const;
  // Infinitely far away if the goal is not open.
  Vec3 GetGoalPosition(int itemType) const;
  static float GetGoalPositionX(int index);

  // For the save of a level: the goals that are still open.
  std::vector<LevelItemData> GetGoalData() const;
  const std::map<int, int>& CollectedItems() const { return _collectedItems; }
  void OverrideCollectedItems(std::map<int, int> collected) { _collectedItems = std::move(collected); }

  // Call when a completed goal has gone, so that the others close the gap.
  void RepositionGoals();

 private:
  struct Goal {
    int ItemType;
    Ref<GoalItem> View;
  };
  GoalItem* FindOpen(int itemType) const;

  std::vector<Goal> _activeGoalItems, _goalItems;  // the open ones, and all of the level
  std::map<int, int> _collectedItems;
};
}  // namespace game
