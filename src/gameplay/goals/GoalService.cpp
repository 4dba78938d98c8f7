/*
 * Keeps the goals of a level and ties each one to its view in the top panel. CreateGoals fills two
 * lists, the open goals and all goals, and DecreaseGoal takes a finished goal out of the first one
 * only. The remaining counts live in the views, which FindOpen looks up by item type. ShowGoals
 * needs CreateGoals before it, and ResetService has to run before goals are created again, because
 * CreateGoals appends to the open list.
 */
#include "gameplay/goals/GoalService.h"

#include <algorithm>
#include <limits>

#include "LevelData.pb.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/goals/GoalItem.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/RandomService.h"

namespace game {
// The slots are spread over MaxGoalCount, however many goals the level has: index 0 gives -3.667,
// index 2 gives (0.4 * 2 - 1) * 3.667, about -0.733, and index 5 gives 3.667.
float GoalService::GetGoalPositionX(int index) {
  return (float(index) / (MaxGoalCount - 1) * 2 - 1) * 3.667f;
}

void GoalService::CreateGoals(const LevelData& levelData) {
  const auto& views = GameplayUIService::Instance().TopPanel().GoalItems();
  for (int i = 0; i < MaxGoalCount; ++i) {
    GoalItem& view = *views.at(size_t(i));
    if (i < levelData.goals_size()) {
      const LevelItemData& goal = levelData.goals(i);
      view.Initialize(goal.itemtype(), goal.count());
      // Earlier goals get the higher order: 50 for the first, 0 for the sixth.
      view.SetSortingOrder((MaxGoalCount - 1 - i) * 10);
      _activeGoalItems.push_back({goal.itemtype(), &view});
    }
    // Views that have a goal are hidden as well, until ShowGoals.
    view.Show(false);
  }
  _goalItems = _activeGoalItems;
}

void GoalService::ShowGoals(bool animated) {
  for (int i = 0; i < int(_activeGoalItems.size()); ++i) {
    GoalItem& view = *_activeGoalItems[size_t(i)].View;
    view.Show(true);
    animated ? view.PlayAppearSequence(GetGoalPositionX(i), i) : view.AppearInstant(GetGoalPositionX(i));
  }
}

void GoalService::ResetService() {
  // Uses the full list, since completed goals have left the open one, and must run before the
  // lists are emptied.
  for (const Goal& goal : _goalItems)
    if (goal.View) goal.View->Reset();
  _collectedItems.clear();
  _activeGoalItems.clear();
  _goalItems.clear();
}

GoalItem* GoalService::FindOpen(int itemType) const {
  const auto found = std::ranges::find(_activeGoalItems, itemType, &Goal::ItemType);
  return found == _activeGoalItems.end() ? nullptr : found->View.Get();
}

void GoalService::DecreaseGoal(int itemType) {
  GoalItem* view = FindOpen(itemType);
  if (!view) return;
  // True closes the goal. From then on FindOpen no longer finds it, so further changes to this
  // type are ignored.
  if (view->Decrease()) std::erase_if(_activeGoalItems, [&](const Goal& goal) { return goal.ItemType == itemType; });
  ++_collectedItems[itemType];
}
void GoalService::IncreaseGoal(int itemType) {
  GoalItem* view = FindOpen(itemType);
  if (!view) return;
  view->Increase();
  // The view has been raised by now; the warnings concern only the tally of collected items, which
  // is kept from going below 0.
  const auto collected = _collectedItems.find(itemType);
  if (collected == _collectedItems.end())
    LogManager::LogWarning(LogTag::Level, "Tried to increase a goal that not yet initialized! Goal type: {0}",
                           itemType);
  else if (collected->second <= 0)
    LogManager::LogWarning(LogTag::Level, "Tried to increase a goal that not yet collected! Goal type: {0}", itemType);
  else
    --collected->second;
}

bool GoalService::IsGoal(int itemType) const {
  return std::ranges::find(_goalItems, itemType, &Goal::ItemType) != _goalItems.end();
}
int GoalService::GetGoalCount(int itemType) const {
  const GoalItem* view = FindOpen(itemType);
  return view ? view->Count() : 0;
}
bool GoalService::DoesRemainingGoalExist() const {
  return std::ranges::any_of(_activeGoalItems, [](const Goal& goal) { return goal.View && goal.View->Count() > 0; });
}
// True as well when no goal is open.
bool GoalService::DoesAllGoalsWillBeDestroyed() const {
  const auto& board = GameplayBoardService::Instance();
  return std::ranges::all_of(_activeGoalItems, [&](const Goal& goal) { return board.GetItemCount(goal.ItemType) < 1; });
}
// Counts the items of open goal types on the board and in the tray, not the numbers that the views
// show.
int GoalService::GetTotalRemainingGoalCount() const {
  int count = 0;
  for (const Goal& goal : _activeGoalItems)
    count += GameplayBoardService::Instance().GetItemCount(goal.ItemType) +
             int(MatchService::Instance().GetCollectedMatchItemsWithSpecificType(goal.ItemType).size());
  return count;
}
int GoalService::GetRandomGoalType() const {
  std::vector<int> types;
  for (const Goal& goal : _activeGoalItems) types.push_back(goal.ItemType);
  // Shuffling first makes the first type with a count above 0 a random pick.
  LevelGenerationRandomService::Instance().Shuffle(types);
  const auto open = std::ranges::find_if(types, [&](int type) { return GetGoalCount(type) > 0; });
  return open == types.end() ? -1 : *open;
}
Vec3 GoalService::GetGoalPosition(int itemType) const {
  const GoalItem* view = FindOpen(itemType);
  return view ? view->Object().Position() : Vec3(std::numeric_limits<float>::infinity());
}

std::vector<LevelItemData> GoalService::GetGoalData() const {
  std::vector<LevelItemData> data;
  for (const Goal& goal : _activeGoalItems) {
    data.emplace_back().set_itemtype(goal.ItemType);
    data.back().set_count(GetGoalCount(goal.ItemType));
  }
  return data;
}

// A goal's slot is its place in the open list. When the first of three goals has closed, the
// second moves to index 0 and the third to index 1.
void GoalService::RepositionGoals() {
  if (GameplaySceneStateService::Instance().GoalComplete.IsLocked()) return;
  for (int i = 0; i < int(_activeGoalItems.size()); ++i)
    if (GoalItem* view = _activeGoalItems[size_t(i)].View.Get()) view->PlayRepositionSequence(GetGoalPositionX(i));
}
}  // namespace game
