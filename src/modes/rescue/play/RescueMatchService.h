#pragma once
#include <vector>

#include "foundation/scopes/Service.h"
#include "modes/rescue/pile/RescueLevelItem.h"

namespace game {
// The things that the player has chosen: up to three of one kind, and the third one clears them.
class RescueMatchService final : public Service<RescueMatchService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  static constexpr int MatchSize = 3;

  // A thing of another kind takes the place of those that were chosen before.
  void TryRegisterMatchItem(RescueLevelMatchItem& item);
  void ClearActiveItems();
  // Hides or shows their outlines. They stay chosen.
  void SetActiveMatchItemHighlights(bool active);

  int SelectedItemCount() const { return int(_items.size()); }
  // -1 if nothing is chosen.
  int CurrentMatchItemType() const { return _items.empty() ? -1 : _items[0]->ItemId(); }
  bool IsItemSelected(const RescueLevelItem& item) const;
  bool DoesCompleteMatch(const RescueLevelItem& item) const;

  // With the things that have just begun to vanish.
  Event<const std::vector<RescueLevelMatchItem*>&> OnMatchCompleted;

 private:
  void CompleteMatch();
  std::vector<Ref<RescueLevelMatchItem>> _items;
};
}  // namespace game
