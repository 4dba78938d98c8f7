#include "mainscene/leaderboard/LoadingLeaderboardViews.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/leaderboard/LeaderboardPage.h"

namespace game {
COMPONENT(LoadingLeaderboardView);
COMPONENT(NoConnectionLeaderboardView);

void LoadingLeaderboardView::ShowInternal(bool show) {
  LeaderboardInnerView::ShowInternal(show);
  _loadingAnimationContainer->Show(show);
}

void NoConnectionLeaderboardView::ShowInternal(bool show) {
  LeaderboardInnerView::ShowInternal(show);
  if (show) {
    _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focusIn) { OnFocusChanged(focusIn); }});
    _networkCheck = Start(CheckNetwork());
  } else {
    _focusChanged = {};
    _networkCheck.Stop();
  }
}
// Less and less often, and not for ever: whoever comes back to the game is helped at once.
Routine NoConnectionLeaderboardView::CheckNetwork() {
  float total = 0;
  for (const float wait : {5, 10, 20, 20, 20, 20, 20, 20, 20, 20}) {
    co_await Seconds(wait);
    total += wait;
    if (!TryToGetLeaderboardData()) continue;
    LogManager::LogInfo(LogTag::Leaderboard, "Network available after {} seconds.", total);
    co_return;
  }
}
bool NoConnectionLeaderboardView::TryToGetLeaderboardData() const {
  LogManager::LogInfo(LogTag::Leaderboard, "Checking network availability.");
  if (!GameBackendService::IsThereServer()) return false;
  Object().GetInParents<LeaderboardPage>()->ReloadPage();
  return true;
}
void NoConnectionLeaderboardView::OnFocusChanged(bool focusIn) {
  _networkCheck.Stop();
  if (!focusIn) return;
  if (TryToGetLeaderboardData())
    LogManager::LogInfo(LogTag::Leaderboard, "Sent GetLeaderboardCommand after focus out & in.");
  else
    _networkCheck = Start(CheckNetwork());
}
}  // namespace game
