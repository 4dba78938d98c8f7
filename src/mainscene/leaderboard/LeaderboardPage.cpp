#include "mainscene/leaderboard/LeaderboardPage.h"

#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/EnumName.h"
#include "foundation/logging/LogManager.h"
#include "foundation/pools/PoolingServices.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/leaderboard/LeaderboardSection.h"
#include "mainscene/leaderboard/LeaderboardService.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/Pages.h"
#include "player/PremiumPass.h"
#include "player/TimeService.h"
#include "social/teams/SocialService.h"

namespace game {
COMPONENT(LeaderboardPage);
static const Listed<HomePageEntry> Entry{{.At = Pages::LeaderboardPageIndex,
                                          .Template = "UI/MainScene/Page/LeaderboardPage",
                                          .Icon = "Kit/NavLeaderboard",
                                          .Term = "page_leaderboard"}};
using enum LeaderboardPageViewType;

// Analytics cannot read the names that these countries have in their own letters.
static std::optional<std::string> LatinNameOf(int locationId) {
  static const std::map<int, std::string> names{{78, "Belarus"},    {172, "Kazakhstan"}, {178, "Kyrgyzstan"},
                                                {189, "Macedonia"}, {240, "Russia"},     {254, "Serbia"},
                                                {290, "Ukraine"},   {296, "Uzbekistan"}};
  const auto found = names.find(locationId);
  return found == names.end() ? std::nullopt : std::optional(found->second);
}

void LeaderboardPage::Initialize() {
  MainScenePoolingService::Instance().InitializePool("UI/MainScene/Page/LeaderboardPage/UserLeaderboardEntry", 7);
  for (const auto& view : _views) {
    view->Initialize();
    view->Object().SetActive(false);  // views are made active, but InnerView::Show takes them for hidden
  }
  auto& service = LeaderboardService::Instance();
  _subscriptions.push_back(
      service.OnLocationDataReceived.Subscribe({this, [this](int id, const std::string& locationName) {
    for (const auto& text : _locationTexts) text->SetText(locationName);
    _locationName = LatinNameOf(id).value_or(locationName);
  }}));
  _subscriptions.push_back(ShowWith(service.OnUsersGlobalDataReceived, UsersGlobalLeaderboard));
  _subscriptions.push_back(ShowWith(service.OnUsersLocalDataReceived, UsersLocalLeaderboard));
  _subscriptions.push_back(ShowWith(service.OnUserMastersDataReceived, UsersMastersLeaderboard));
  _subscriptions.push_back(ShowWith(service.OnTeamsGlobalDataReceived, TeamsGlobalLeaderboard));
  _subscriptions.push_back(ShowWith(service.OnTeamsLocalDataReceived, TeamsLocalLeaderboard));
  _subscriptions.push_back(ShowWith(service.OnTeamsMastersDataReceived, TeamsMastersLeaderboard));
  const auto reload = [this](auto...) { ReloadPage(); };
  auto& social = SocialService::Instance();
  _subscriptions.push_back(service.OnTimerReset.Subscribe({this, reload}));
  _subscriptions.push_back(PremiumPass::Instance().Changed.Subscribe({this, reload}));
  _subscriptions.push_back(social.OnTeamJoin.Subscribe({this, reload}));
  _subscriptions.push_back(social.OnTeamLeave.Subscribe({this, [this] { RefreshPage(); }}));
  for (const auto& section : _sections)
    section->Initialize({this, [this](LeaderboardPageViewType type) { OnTabSelect(type); }});
  SelectSection();
  SetPageView(service.DoesLeaderboardDataAvailable() ? _selectedViewType
              : GameBackendService::IsThereServer()  ? Loading
                                                     : NoConnection);
  UpdateRemainingTime();
  _subscriptions.push_back(MainSceneUI::Instance().Pages().OnPageChangeStart.Subscribe({this, [this](int page, int) {
    if (page == Pages::LeaderboardPageIndex && _currentViewType != Loading) SendClick(true);
  }}));
  _subscriptions.push_back(TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateRemainingTime(); }}));
}
template <class List>
Subscription LeaderboardPage::ShowWith(Event<const List&>& received, LeaderboardPageViewType type) {
  return received.Subscribe({this, [this, type](const List&) {
    if (_selectedViewType == type) SetPageView(type);
  }});
}

void LeaderboardPage::Resize() {
  constexpr float tabsHeight = 2.62f;
  const Rect room = ResizeMainView();
  _contentContainer->SetLocalPosition({0, room.Y, 0});
  const float height = room.Height - tabsHeight;
  for (const auto& view : _views) view->Resize(_listHeight - height);
  _listHeight = height;

  _tabsContainer->SetLocalPosition({0, room.Top(), 0});
  _tabsBackground->SetSize({room.Width, _tabsBackground->Size().y});
  const float width = room.Width / float(_sections.size());
  float x = room.X + width / 2;
  for (const auto& section : _sections) section->PlaceTab(std::exchange(x, x + width), width);
}

void LeaderboardPage::SetPageView(LeaderboardPageViewType type) {
  if (type == _currentViewType) return;
  if (LeaderboardService::Instance().IsLeaderboardResetting()) {
    LogManager::LogInfo(LogTag::Leaderboard, "Setting to loading because of leaderboard reset!");
    type = LeaderboardReset;
  }
  _currentViewType = type;
  for (size_t i = 0; i < _views.size(); ++i) _views[i]->Show(int(i) == int(type));
  _loadingTimeout.Stop();
  if (type == Loading) _loadingTimeout = Start(WaitForData());
  LogManager::LogInfo(LogTag::Leaderboard, "Setting Leaderboard page view type: {0}", EnumText(type));
}
Routine LeaderboardPage::WaitForData() {
  co_await Seconds(30);
  SetPageView(NoConnection);
}

void LeaderboardPage::OnTabSelect(LeaderboardPageViewType type) {
  _selectedViewType = type;
  SelectSection();
  if (!LeaderboardService::Instance().DoesLeaderboardDataAvailable()) return;
  SetPageView(type);
  SendClick(false);
}
void LeaderboardPage::SendClick(bool isInitialClick) const {
  const LeaderboardInnerView& view = *_views[size_t(_selectedViewType)];
  GameAnalytics::Send({.Name = "LeaderboardClick",
                       .Value = isInitialClick,
                       .Text1 = EnumText(_selectedViewType) + " " + (view.IsLocal() ? _locationName : ""),
                       .Text2 = view.GetStanding(),
                       .Data = JsonBaseWithLevelInfoData()});
}
void LeaderboardPage::SelectSection() const {
  for (const auto& section : _sections) section->Select(section->Has(_selectedViewType));
}

void LeaderboardPage::ReloadPage() {
  SetPageView(Loading);
  LeaderboardService::Instance().SendGetLeaderboardCommand();
}
void LeaderboardPage::RefreshPage() {
  auto& service = LeaderboardService::Instance();
  if (service.UserTeamEntryExistInCurrentLeaderboard)
    ReloadPage();
  else
    service.TryUpdateLeaderboardWithStoredData();
}

void LeaderboardPage::UpdateRemainingTime() {
  auto& service = LeaderboardService::Instance();
  const int64_t remaining = service.RemainingTime();
  if (remaining >= 0) return _timerText->SetText(TimeUtils::ToShortTimeFormat(remaining));
  if (service.IsLeaderboardResetting()) SetPageView(LeaderboardReset);
  service.CheckForLeaderboardReset();
}
}  // namespace game
