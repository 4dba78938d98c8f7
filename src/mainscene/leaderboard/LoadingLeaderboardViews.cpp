#include "mainscene/leaderboard/LoadingLeaderboardViews.h"

#include "backend/GameBackendService.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/leaderboard/LeaderboardPage.h"
#include "ui/NetworkSearch.h"

namespace game {
COMPONENT(LoadingLeaderboardView);
COMPONENT(NoConnectionLeaderboardView);

void LoadingLeaderboardView::ShowInternal(bool show) {
  LeaderboardInnerView::ShowInternal(show);
  _loadingAnimationContainer->Show(show);
}

void NoConnectionLeaderboardView::Initialize() {
  Object().GetOrAdd<NetworkSearch>().Initialize(LogTag::Leaderboard, [this] {
    if (!GameBackendService::IsThereServer()) return false;
    Object().GetInParents<LeaderboardPage>()->ReloadPage();
    return true;
  });
}
}  // namespace game
