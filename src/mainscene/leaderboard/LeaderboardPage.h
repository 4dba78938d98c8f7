#pragma once
#include "engine/text/TextRenderer.h"
#include "mainscene/leaderboard/LeaderboardPageViewType.h"
#include "mainscene/pages/MenuPage.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
class LeaderboardSection;

// The leaderboard of those who have won the most levels this month. It shows one view at a time: a list, or the reason
// why there is none.
class LeaderboardPage final : public MenuPageWithTitle {
 public:
  void Initialize() override;
  void Resize() override;

  // Asks the server for new lists.
  void ReloadPage();
  // After the player has left his team.
  void RefreshPage();

 private:
  void SetPageView(LeaderboardPageViewType type);
  void OnTabSelect(LeaderboardPageViewType type);
  void SelectSection() const;
  Routine WaitForData();
  // Tells analytics which list the player looks at, and where he stands in it.
  void SendClick(bool isInitialClick) const;
  void UpdateRemainingTime();
  // Shows the view once its list has come, if it is the chosen one.
  template <class List>
  Subscription ShowWith(Event<const List&>& received, LeaderboardPageViewType type);

  Ref<SceneObject> _contentContainer, _tabsContainer;
  Ref<SpriteRenderer> _tabsBackground;
  std::vector<Ref<LeaderboardInnerView>> _views;
  std::vector<Ref<LeaderboardSection>> _sections;  // players, teams
  Ref<TextRenderer> _timerText;
  std::vector<Ref<TextRenderer>> _locationTexts;
  float _listHeight = 0;  // the height for which the views were laid out last

  LeaderboardPageViewType _currentViewType = LeaderboardPageViewType::None;
  LeaderboardPageViewType _selectedViewType = LeaderboardPageViewType::UsersGlobalLeaderboard;
  RoutineHandle _loadingTimeout;
  std::string _locationName;  // of the player's country, for analytics
  std::vector<Subscription> _subscriptions;
  FIELDS(MenuPageWithTitle, _contentContainer, _tabsContainer, _tabsBackground, _listHeight, _views, _sections,
         _timerText, _locationTexts)
};
}  // namespace game
