#pragma once
#include "mainscene/leaderboard/LeaderboardPageViewType.h"
#include "ui/interactables/TabButton.h"

namespace game {
// One of the two sections of the leaderboard, players or teams. Each has the same three lists, and remembers which one
// was chosen last.
class LeaderboardSection final : public Component {
 public:
  void Initialize(Callback<LeaderboardPageViewType> onTabSelected);
  bool Has(LeaderboardPageViewType type) const;
  void PlaceTab(float x, float width) const;
  // Also shows the buttons of its lists.
  void Select(bool isSelected) const;

 private:
  void OnSubTabSelect(LeaderboardPageViewType type);

  LeaderboardPageViewType _firstViewType{};  // the global list; the local one and the masters follow
  Ref<TabButton> _tab;
  Ref<SceneObject> _subTabsContainer;
  std::vector<Ref<TabButton>> _subTabs;
  LeaderboardPageViewType _selectedViewType{};
  Callback<LeaderboardPageViewType> _onTabSelected;
  FIELDS(Component, _firstViewType, _tab, _subTabsContainer, _subTabs)
};
}  // namespace game
