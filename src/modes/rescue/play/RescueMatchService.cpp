/*
 * Collects tapped things of one kind and clears them when the third arrives. TryRegisterMatchItem
 * drops a choice of another kind, adds the thing and calls CompleteMatch at MatchSize, which
 * spawns a burst where each thing lies, removes the things and then tells the listeners.
 */
#include "modes/rescue/play/RescueMatchService.h"

#include <AudioTags.h>

#include <algorithm>

#include "gameplay/effects/PoolableParticle.h"
#include "modes/rescue/pile/RescueGameplayPoolingService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
void RescueMatchService::TryRegisterMatchItem(RescueLevelMatchItem& item) {
  if (!item.CanUseItem()) return;
  if (item.ItemId() != CurrentMatchItemType()) ClearActiveItems();
  // A second tap on the same thing must not count, or two things could complete a match.
  if (IsItemSelected(item)) return;
  item.Highlight(true);
  _items.emplace_back(&item);
  if (SelectedItemCount() == MatchSize) CompleteMatch();
}

void RescueMatchService::CompleteMatch() {
  std::vector<RescueLevelMatchItem*> matched;
  // The list is emptied before the listeners run, so for them nothing is chosen and the next tap
  // begins a new match.
  for (const auto& item : std::exchange(_items, {})) {
    matched.push_back(item.Get());
    auto& burst = static_cast<PoolableParticle&>(
        RescueGameplayPoolingService::Instance().Spawn(RescueGameplayPoolingService::MatchParticlePath));
    burst.Object().SetPosition(item->Object().Position());
    burst.Play();
    burst.WaitAndRecycle(ServiceScopeType::RescueLevelSessionScope);
    item->Remove();
  }
  OnMatchCompleted(matched);
  AudioService::Instance().Play(AudioTag::Rescue_ItemMatch);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void RescueMatchService::ClearActiveItems() {
  // Walks through the list, so it has to come before the clear.
  SetActiveMatchItemHighlights(false);
  _items.clear();
}
void RescueMatchService::SetActiveMatchItemHighlights(bool active) {
  for (const auto& item : _items)
    if (item) item->Highlight(active);
}

bool RescueMatchService::IsItemSelected(const RescueLevelItem& item) const {
  return std::ranges::any_of(_items, [&](const auto& selected) { return selected.Get() == &item; });
}
bool RescueMatchService::DoesCompleteMatch(const RescueLevelItem& item) const {
  return SelectedItemCount() == MatchSize - 1 && item.ItemId() == CurrentMatchItemType() && !IsItemSelected(item);
}
}  // namespace game
