/*
 * Chooses which items a booster destroys, one match after another. For each match the rules from
 * the A/B test are tried in their order, and the first that yields a full match wins; if none
 * does, the result is simply shorter. Chosen items are marked at once with PrepareForDestroy and
 * remembered in _picked, so that the goal items about to vanish can be counted. Initialize must
 * run first, since without rules nothing is found.
 */
#include "gameplay/items/MatchItemTargetService.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <functional>

#include "abtest/services/LightningTargetLogicAbService.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/tray/MatchService.h"

namespace game {
namespace {
constexpr size_t MatchSize = MatchService::MatchSize;

void SortHighestFirst(MatchItemTargetService::Items& items) {
  std::ranges::sort(items, std::greater(), [](MatchItem* item) { return item->Object().Position().y; });
}
}  // namespace

void MatchItemTargetService::Initialize() {
  _rules = LightningTargetLogicAbService::Instance().GetAvailableMatchFindFunctionIndexes();
  LogManager::LogInfo(LogTag::Level, "MatchItemTargetService initialized with function indexes <{}>",
                      fmt::join(_rules, ", "));
}

static bool IsDoomed(const Ref<MatchItem>& item) {
  return item && item->ItemState() == ItemState::WillBeDestroyed;
}

MatchItemTargetService::Items MatchItemTargetService::GetMatchTargets(int matchCount) {
  // Drops items that are gone or, having been reused, no longer marked for destruction, so that
  // _picked doesn't keep growing.
  std::erase_if(_picked, std::not_fn(IsDoomed));
  Items targets;
  for (int i = 0; i < matchCount; ++i) {
    const Items match = PrepareAndGetSingleMatchTargets();
    targets.insert(targets.end(), match.begin(), match.end());
  }
  _picked.insert(_picked.end(), targets.begin(), targets.end());
  return targets;
}
void MatchItemTargetService::Doom(const Items& items) {
  std::erase_if(_picked, std::not_fn(IsDoomed));
  for (MatchItem* item : items) {
    item->PrepareForDestroy();
    _picked.emplace_back(item);
  }
}
int MatchItemTargetService::CountDoomedGoalItems(int itemType) const {
  return int(std::ranges::count_if(_picked, [itemType](const auto& item) {
    // Asked again because _picked is cleaned up when new items are chosen, not when one vanishes.
    return IsDoomed(item) && item->ItemType() == itemType && item->IsToBeCollected();
  }));
}

MatchItemTargetService::Items MatchItemTargetService::PrepareAndGetSingleMatchTargets() {
  for (const int rule : _rules) {
    Items match;
    // Rules 1 and 3 look on the board alone, 2 and 4 begin with the tray; 3 and 4 ask for goal
    // items. Another number leaves the match empty and the loop goes on.
    if (rule == 1 || rule == 3) match = TryGetMatchInsideBoard(rule == 3);
    if (rule == 2 || rule == 4) match = TryGetMatchInsideAndOutsideBoard(rule == 4);
    if (match.size() < MatchSize) continue;
    for (MatchItem* item : match) item->PrepareForDestroy();
    return match;
  }
  return {};
}

// Three items of the type that lies on top of the heap.
MatchItemTargetService::Items MatchItemTargetService::TryGetMatchInsideBoard(bool isGoal) {
  Items candidates = GameplayBoardService::Instance().GetAllMatchItems(isGoal ? GoalFilter::Goals : GoalFilter::Others,
                                                                       int(MatchSize));
  if (candidates.empty()) return {};
  SortHighestFirst(candidates);
  // The type is copied before erasing starts, since that moves other items into place 0. At least
  // three must remain: resize would fill a shorter list with null pointers, which the caller then
  // uses.
  std::erase_if(candidates, [type = candidates[0]->ItemType()](MatchItem* item) { return item->ItemType() != type; });
  candidates.resize(MatchSize);
  return candidates;
}

// The match that the player has begun last, completed with items from the board.
MatchItemTargetService::Items MatchItemTargetService::TryGetMatchInsideAndOutsideBoard(bool isGoal) {
  const Items tray = MatchService::Instance().GetMatchItems(isGoal ? GoalFilter::Goals : GoalFilter::Others);
  if (tray.empty()) return {};
  const int type = tray.back()->ItemType();
  Items match{tray.back()};
  // Two neighbours at the end count together: a tray of A, B, B lacks one B, while B, A, B lacks
  // two.
  if (tray.size() > 1 && tray[tray.size() - 2]->ItemType() == type) match.push_back(tray[tray.size() - 2]);

  Items onBoard = GameplayBoardService::Instance().GetAllItemsOfType(type);
  if (onBoard.empty()) {
    LogManager::LogWarning(LogTag::Gameplay, "Not enough items on the board for target service! Board items are null.");
    return {};
  }
  SortHighestFirst(onBoard);
  const size_t need = MatchSize - match.size();
  if (onBoard.size() < need) {
    LogManager::LogWarning(LogTag::Gameplay,
                           "Not enough items on the board for target service! Target count: {0}, available count: {1}",
                           need, onBoard.size());
    return {};
  }
  match.insert(match.end(), onBoard.begin(), onBoard.begin() + long(need));
  return match;
}
}  // namespace game
