#include "mainscene/leaderboard/LeaderboardSection.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"

namespace game {
COMPONENT(LeaderboardSection);

void LeaderboardSection::Initialize(Callback<LeaderboardPageViewType> onTabSelected) {
  _onTabSelected = std::move(onTabSelected);
  _selectedViewType = _firstViewType;
  _tab->AssignAction({this, [this] { _onTabSelected(_selectedViewType); }});
  for (size_t i = 0; i < _subTabs.size(); ++i) {
    const auto type = LeaderboardPageViewType(int(_firstViewType) + int(i));
    _subTabs[i]->AssignAction({this, [this, type] { OnSubTabSelect(type); }});
    _subTabs[i]->Select(i == 0);
  }
}
bool LeaderboardSection::Has(LeaderboardPageViewType type) const {
  return type >= _firstViewType && int(type) < int(_firstViewType) + int(_subTabs.size());
}
void LeaderboardSection::PlaceTab(float x, float width) const {
  auto& frame = *_tab->Object().Get<RectFrame>();
  frame.SetSize({width, frame.Size().y});
  _tab->Object().SetLocalPosition({x, 0, 0});
}
void LeaderboardSection::Select(bool isSelected) const {
  _tab->Select(isSelected);
  _subTabsContainer->SetActive(isSelected);
}
void LeaderboardSection::OnSubTabSelect(LeaderboardPageViewType type) {
  _selectedViewType = type;
  for (size_t i = 0; i < _subTabs.size(); ++i) _subTabs[i]->Select(int(type) == int(_firstViewType) + int(i));
  _onTabSelected(type);
}
}  // namespace game
