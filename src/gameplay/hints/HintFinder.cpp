/*
 * Runs a timer loop that lights up matching items, or recommends undo, when the player has not
 * acted for a while. Update drives a small state machine: Reset loads the cooldown, Playing waits
 * for the first hint, and CycleReset and CyclePlaying repeat it. SortItems builds candidate
 * groups, TryPrioritizeHints queues some of them, and ShowNextHint hands one to a task that lights
 * the HintItem copies. A selected item or a used booster starts the loop over. Alongside,
 * _hintToFollow remembers the last hint until analytics has been told whether it was followed.
 */
#include "gameplay/hints/HintFinder.h"

#include <algorithm>
#include <map>

#include "engine/scene/Template.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/UndoBoosterButton.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemData.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/tray/MatchService.h"

namespace game {
namespace {
constexpr size_t MatchSize = MatchService::MatchSize, MaximumHintGroupCount = 5;
constexpr float HintShowInterval = 0.1f, MinItemContainerVolume = 1;

// Past the end the last entry repeats: with {10, 5}, index 0 gives 10, and index 1 and above give
// 5. An empty list gives 0.
float At(const std::vector<float>& times, size_t index) {
  return times.empty() ? 0 : times[std::min(index, times.size() - 1)];
}
float HeightOf(const Ref<MatchItem>& item) {
  return item->Object().Position().y;
}
}  // namespace

HintFinder::HintFinder(HintAbData data) : _data(std::move(data)) {
  // One copy for each item of a match, reused by every hint. They hang below the item container,
  // not below this object, so the destructor has to destroy them.
  for (size_t i = 0; i < MatchSize; ++i)
    _hintItems.push_back(&Instantiate<HintItem>("Items/HintItem", &ItemService::Instance().ItemContainer()));
  auto& level = GameManager::Instance();
  _subscriptions.push_back(
      level.OnPauseStateUpdated.Subscribe({this, [this](bool paused) { OnGamePauseStateChange(paused); }}));
  _subscriptions.push_back(level.OnBoosterUsed.Subscribe({this, [this] { ResetHintLoop(); }}));
  // The reset leaves an item hint in _hintToFollow, so the check after it can still compare the
  // tapped item with it.
  _subscriptions.push_back(GameplayInputService::Instance().OnItemSelected.Subscribe({this, [this](BaseItem& item) {
    ResetHintLoop();
    CheckForCorrectItemSelection(item);
  }}));
}
HintFinder::~HintFinder() {
  for (const auto& item : _hintItems)
    if (item) item->Object().Destroy();
}

void HintFinder::Update() {
  for (const auto& item : _hintItems)
    if (item) item->UpdateItemPosition();
  UpdateHintTimer();
}

void HintFinder::UpdateHintTimer() {
  using enum HintLoopState;
  switch (_state) {
    case Pause:
      return;
    case Reset:
      // _hintIndex grows with each new item hint and is not set back here, so later hints in the
      // level use later cooldowns.
      _timeLeft = At(_data.HintCooldowns, _hintIndex);
      _hintCycleIndex = 0;
      _itemsToShowHint.clear();
      _state = Playing;
      return;
    case CycleReset:
      // After an item hint the index is already 1, because ShowNextHint has advanced it; an undo
      // recommendation leaves it at 0.
      _timeLeft = At(_data.CycleCooldowns, _hintCycleIndex);
      _state = CyclePlaying;
      return;
    case Playing:
      // The wait for a hint stands still while the tray has no room to follow it.
      if (!MatchService::Instance().DoesAvailableCellExists(_data.IsSmartHint ? 1 : int(MatchSize))) return;
      _timeLeft -= Clock::Instance().FrameTime();
      // If nothing could be shown, the whole wait begins again. A first cycle cooldown of 0 turns
      // repeats off: the loop then rests in Pause until a tap, a booster or the end of a game
      // pause resets it.
      if (_timeLeft <= 0) _state = !TryShowItemHint() ? Reset : At(_data.CycleCooldowns, 0) != 0 ? CycleReset : Pause;
      return;
    case CyclePlaying:
      _timeLeft -= Clock::Instance().FrameTime();
      if (_timeLeft > 0) return;
      // Undo is possible only while no group is queued, so a loop that began with items goes on
      // with items.
      if (!TryShowUndoBooster() && !_itemsToShowHint.empty()) ShowNextHint();
      _state = CycleReset;
  }
}

// Also stops a hint that is still lighting up its items; otherwise the task would go on to show
// copies after they were disabled here.
void HintFinder::ResetHintLoop() {
  _state = HintLoopState::Reset;
  _showHintTask.Destroy();
  for (const auto& item : _hintItems)
    if (item) item->DisableHint();
  GameplayUIService::Instance().BottomPanel().UndoBooster().StopUndoRecommendation();
}
void HintFinder::OnGamePauseStateChange(bool paused) {
  if (paused) {
    // Only the task and the undo button are stopped here; the copies already lit listen for the
    // pause themselves.
    _showHintTask.Destroy();
    GameplayUIService::Instance().BottomPanel().UndoBooster().StopUndoRecommendation();
  } else if (_state == HintLoopState::Pause) {
    _state = HintLoopState::Reset;
  }
}

bool HintFinder::TryShowItemHint() {
  // Clamped at 0 before the cast, since a negative count would become a huge size.
  const size_t space = size_t(std::max(MatchService::Instance().GetEmptySpaceCount(), 0));
  // A smart hint asks for no more items than the tray can take. If MatchSize is 3 and two cells
  // are free, groups have two items and the third must already be in the tray.
  const size_t groupSize = _data.IsSmartHint ? std::min(space, MatchSize) : MatchSize;
  if (!TryPrioritizeHints(SortItems(groupSize), groupSize)) return TryShowUndoBooster();
  ++_hintIndex;
  ShowNextHint();
  return true;
}

// Groups of items of one type that would finish a match together with those in the tray. Each group goes from its
// highest item down, and the group whose lowest item lies highest comes first.
std::vector<HintFinder::Group> HintFinder::SortItems(size_t groupSize) const {
  const auto& tray = MatchService::Instance();
  Group items;
  // Without smart hints groupSize equals MatchSize, so every type passes. Otherwise the tray must
  // hold enough of the type to complete the match.
  for (MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1))
    if (tray.GetCollectedMatchItemsWithSpecificType(item->ItemType()).size() + groupSize >= MatchSize)
      items.push_back(item);
  std::ranges::sort(items, std::greater(), HeightOf);
  std::vector<Group> groups;
  std::map<int, size_t> newest;  // by type
  for (const auto& item : items) {
    const auto known = newest.find(item->ItemType());
    // A full group is left alone and a new one begun for the type. Seven items with a groupSize of
    // 3 become groups of 3, 3 and 1, and TryPrioritizeHints later passes over the last.
    if (known == newest.end() || groups[known->second].size() >= groupSize) {
      newest[item->ItemType()] = groups.size();
      groups.push_back({item});
    } else {
      groups[known->second].push_back(item);
    }
  }
  std::ranges::sort(groups, std::greater(), [](const Group& group) { return HeightOf(group.back()); });
  return groups;
}

bool HintFinder::TryPrioritizeHints(const std::vector<Group>& groups, size_t groupSize) {
  _itemsToShowHint.clear();
  // The first pass takes only types that are large and not open goals. The second runs only if
  // that found nothing, and then treats goals and small items alike, in the order of SortItems.
  for (const bool onlyLargeAndNoGoals : {true, false}) {
    for (const Group& group : groups) {
      if (group.size() != groupSize || _itemsToShowHint.size() == MaximumHintGroupCount) continue;
      const MatchItem& first = *group.front();
      if (onlyLargeAndNoGoals && (first.ContainerVolume() <= MinItemContainerVolume ||
                                  GoalService::Instance().IsGoalTypeExist(first.ItemType())))
        continue;
      _itemsToShowHint.push_back(group);
    }
    if (!_itemsToShowHint.empty()) return true;
  }
  return false;
}

// Adds the items of that type in the tray, so that they shine, too.
void HintFinder::AddTrayItems(Group& group) const {
  const size_t fromBoard = group.size();
  const auto tray = MatchService::Instance().GetCollectedMatchItemsWithSpecificType(group.front()->ItemType());
  group.insert(group.end(), tray.begin(), tray.end());
  // Board items give way to tray items, lowest first. If MatchSize is 3, two from the board and
  // two from the tray make four, so the second board item is dropped.
  for (size_t last = fromBoard; group.size() > MatchSize && last-- > 0;) group.erase(group.begin() + long(last));
}

// Needs at least one queued group, as the index wraps around their number. It works on a copy, so
// the queue keeps its groups for later rounds.
void HintFinder::ShowNextHint() {
  Group group = _itemsToShowHint[_hintCycleIndex++ % _itemsToShowHint.size()];
  // Items may have gone back to the pool since the groups were built.
  std::erase_if(group, [](const auto& item) { return !item || item->IsInPool(); });
  if (group.empty()) return;
  // A hint that is still open when the next one comes counts as not followed.
  if (_hintToFollow) ReportLastHint(false);
  WaitForInput(group.front()->ItemType());
  if (_data.IsSmartHint && group.size() < MatchSize) AddTrayItems(group);
  _showHintTask.Destroy();
  _showHintTask =
      ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope, ShowItemHint(std::move(group)));
}

// The items light up one after another and go dark at about the same time.
Routine HintFinder::ShowItemHint(Group group) {
  StepwiseResult<std::shared_ptr<MatchItemData>> data;
  co_await ItemService::Instance().GetItemData(group.front()->ItemType(), data);
  if (!data.Result()) co_return;
  float duration = _data.HintDuration;
  // Each copy starts 0.1 later and is given 0.1 less. With a HintDuration of 2, the starts at 0,
  // 0.1 and 0.2 get 2, 1.9 and 1.8, so all begin to shrink at about 2.
  for (size_t i = 0; i < std::min(group.size(), _hintItems.size()); ++i) {
    if (group[i] && _hintItems[i]) _hintItems[i]->ShowAsHint(*group[i], *data.Result(), duration);
    duration -= HintShowInterval;
    co_await Seconds(HintShowInterval);
  }
}

// Recommends undo when a single cell is free and no group could be queued, and only for smart
// hints.
bool HintFinder::TryShowUndoBooster() {
  const bool isOneCellFree = MatchService::Instance().GetEmptySpaceCount() == 1;
  if (!_data.IsSmartHint || !isOneCellFree || !_itemsToShowHint.empty()) return false;
  WaitForInput(GameplayAnalyticsService::UndoClick);
  const auto end = [this](bool isFollowed) {
    return Callback<>{this, [this, isFollowed] {
      // The pending hint may have been reported or replaced by the time the button calls back, so
      // it is reported only if it is still the undo one.
      if (IsUndoToFollow()) ReportLastHint(isFollowed);
    }};
  };
  GameplayUIService::Instance().BottomPanel().UndoBooster().TryPlayUndoRecommendation(_data.HintDuration * 1.5f,
                                                                                      end(true), end(false));
  return true;
}

void HintFinder::WaitForInput(int itemType) {
  _hintToFollow = {itemType, GameplayAnalyticsService::GetElapsedTime()};
}
bool HintFinder::IsUndoToFollow() const {
  return _hintToFollow && _hintToFollow->ItemType == GameplayAnalyticsService::UndoClick;
}
// Needs a pending hint. Clearing it ensures that each hint is reported once.
void HintFinder::ReportLastHint(bool isFollowed) {
  GameplayAnalyticsService::Instance().RegisterHintShow(_hintToFollow->ItemType, _hintToFollow->Time, isFollowed);
  _hintToFollow.reset();
}
void HintFinder::CheckForCorrectItemSelection(const BaseItem& selected) {
  // Any item of the hinted type counts as followed, not just the ones lit up. Undo hints are
  // settled by the button's callbacks instead.
  if (_hintToFollow && !IsUndoToFollow()) ReportLastHint(selected.ItemType() == _hintToFollow->ItemType);
}
}  // namespace game
