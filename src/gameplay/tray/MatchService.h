#pragma once
#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"
#include "gameplay/goals/GoalFilter.h"

namespace game {
class MatchItem;

// The tray: seven slots, filled from the left. Three resting neighbours of one type match. An item is usable while it
// is not on its way out; only usable ones count for anything.
class MatchService final : public Service<MatchService, ServiceScopeType::LevelSessionScope> {
 public:
  static constexpr int MatchSize = 3, MaxMatchItemCount = 7;
  using Items = std::vector<MatchItem*>;

  void Initialize() {}
  void Destroy() override;

  // Puts the item behind the last one of its type, or at the end. False if the tray is full.
  bool AddMatchItem(MatchItem& item);
  // Call when an item has come to rest or the tray has changed otherwise. Starts a match if there is one, and lets
  // GameManager decide how the level goes on.
  void OnItemRepositionSequenceCompleted();
  // Sends each item to the cell of its slot.
  void RepositionMatchItems(bool animated);

  int GetUsableMatchItemCount() const { return int(GetMatchItems(GoalFilter::All).size()); }
  bool DoesUsableCellExists() const { return GetUsableMatchItemCount() < MaxMatchItemCount; }
  bool DoesAvailableCellExists(int count) const { return GetEmptySpaceCount() >= count; }
  int GetEmptySpaceCount() const { return MaxMatchItemCount - _count; }
  // Three usable neighbours of one type, resting or not; -1 takes every type.
  bool DoesUpcomingMatchExist(int itemTypeFilter = -1) const;
  bool DoesItemTypeWaitingForMatch(int itemType) const;
  // The usable ones from left to right; -1 takes every type.
  Items GetMatchItems(GoalFilter filter, int itemTypeFilter = -1) const;
  Items GetCollectedMatchItemsWithSpecificType(int itemType) const { return GetMatchItems(GoalFilter::All, itemType); }
  int GetRemainingItemCountExcludingUpcomingMatch() const;
  // -1 when there is none.
  int TryGetLastCollectedGoalItemType() const;

  // These take items out of the tray. The first returns the last usable one with its slot, or -1 and null.
  std::pair<int, MatchItem*> GetLastMatchItemAndIndexToUndo();
  MatchItem* RemoveMatchItem(int itemType);
  void RemoveMatchItem(uint64_t instanceId);
  Items GetAllItemsForCleanerBooster();

  // Fills the tray of a level that was left in the middle.
  Routine InstantiateCollectedItems(std::vector<int> itemTypes);

 private:
  void ReindexMatchItems();
  void CheckMatches();
  MatchItem* TakeOut(int slot);
  void CreateMatchSequence(std::array<MatchItem*, MatchSize> items);
  void FinishMatch(const std::array<Ref<MatchItem>, MatchSize>& items, Vec3 position);

  std::array<MatchItem*, MaxMatchItemCount> _items{};  // the first `_count` slots are taken, the others null
  int _count = 0;
  struct Match {
    engine::Sequence Sequence;
    std::array<Ref<MatchItem>, MatchSize> Items;
  };
  std::vector<Match> _matches;  // being played
};
}  // namespace game
