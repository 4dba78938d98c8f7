#pragma once
#include <optional>
#include <vector>

#include "abtest/services/HintAbService.h"
#include "engine/core/Event.h"
#include "foundation/tasks/Task.h"
#include "gameplay/hints/HintItem.h"

namespace game {
class BaseItem;

// Waits until the player hesitates, then points out items that would match, largest and highest first. Goals are left
// to the player as long as there is anything else. Each tap begins the wait anew.
class HintFinder : public RoutineOwner {
 public:
  explicit HintFinder(HintAbData data);
  ~HintFinder() override;
  void Update();

 private:
  using Group = std::vector<Ref<MatchItem>>;
  enum class HintLoopState { Pause, Playing, Reset, CycleReset, CyclePlaying };

  void UpdateHintTimer();
  void ResetHintLoop();
  void OnGamePauseStateChange(bool paused);
  bool TryShowItemHint();
  std::vector<Group> SortItems(size_t groupSize) const;
  bool TryPrioritizeHints(const std::vector<Group>& groups, size_t groupSize);
  void AddTrayItems(Group& group) const;
  void ShowNextHint();
  Routine ShowItemHint(Group group);
  bool TryShowUndoBooster();
  // Analytics is told whether the player does what the last hint has shown.
  void WaitForInput(int itemType);
  bool IsUndoToFollow() const;
  void ReportLastHint(bool isFollowed);
  void CheckForCorrectItemSelection(const BaseItem& selected);

  const HintAbData _data;
  std::vector<Ref<HintItem>> _hintItems;
  Task _showHintTask;
  std::vector<Group> _itemsToShowHint;
  HintLoopState _state = HintLoopState::Reset;
  float _timeLeft = 0;
  size_t _hintIndex = 0, _hintCycleIndex = 0;  // hints of the level, and repeats of the last one
  struct ShownHint {
    int ItemType, Time;
  };
  std::optional<ShownHint> _hintToFollow;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
