#pragma once
#include "mainscene/leaderboard/LeaderboardPageViewType.h"
#include "ui/interactables/ActionButton.h"

namespace game {
// A button that stands out while its list is shown.
class LeaderboardTab final : public Component {
 public:
  void AssignAction(Callback<> action) const { _actionButton->AssignAction(std::move(action)); }
  void Select(bool isSelected) const;

 private:
  Ref<ActionButton> _actionButton;
  Ref<SpriteRenderer> _face;
  std::shared_ptr<Sprite> _selectedSprite, _unselectedSprite;
  FIELDS(Component, _actionButton, _face, _selectedSprite, _unselectedSprite)
};

// Players or teams. Each has the same three lists, and keeps in mind which one was chosen last.
class LeaderboardSection final : public Component {
 public:
  void Initialize(Callback<LeaderboardPageViewType> onTabSelected);
  bool Has(LeaderboardPageViewType type) const;
  void PlaceTab(float x, float width) const;
  // Also shows the buttons of its lists.
  void Select(bool isSelected) const;

 private:
  void OnSubTabSelect(LeaderboardPageViewType type);

  LeaderboardPageViewType _firstViewType{};  // the world's; that of the player's country and the masters follow
  Ref<LeaderboardTab> _tab;
  Ref<SceneObject> _subTabsContainer;
  std::vector<Ref<LeaderboardTab>> _subTabs;
  LeaderboardPageViewType _selectedViewType{};
  Callback<LeaderboardPageViewType> _onTabSelected;
  FIELDS(Component, _firstViewType, _tab, _subTabsContainer, _subTabs)
};
}  // namespace game
