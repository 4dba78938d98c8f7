#include "mainscene/leaderboard/MastersLeaderboardViews.h"

#include <hallOfFameTeamListMetaData.pb.h>
#include <hallOfFameUserListMetaData.pb.h>

#include "engine/scene/ComponentClass.h"
#include "mainscene/leaderboard/LeaderboardService.h"

namespace game {
COMPONENT(UsersMastersLeaderboardView);
COMPONENT(TeamsMastersLeaderboardView);

void UsersMastersLeaderboardView::RegisterLeaderboardDataUpdate() {
  ListenTo(LeaderboardService::Instance().OnUserMastersDataReceived);
}
void UsersMastersLeaderboardView::LoadProtoforms() {
  LoadRow("UI/MainScene/Page/LeaderboardPage/UsersMastersLeaderboardEntryView");
}

void TeamsMastersLeaderboardView::RegisterLeaderboardDataUpdate() {
  ListenTo(LeaderboardService::Instance().OnTeamsMastersDataReceived);
}
void TeamsMastersLeaderboardView::LoadProtoforms() {
  LoadRow("UI/MainScene/Page/LeaderboardPage/TeamsMastersLeaderboardEntryView");
}
void TeamsMastersLeaderboardView::InitializeLeaderboardEntry(const pb::HallOfFameTeamMetaData& season, int rank) {
  if (!season.winners().teams().empty()) MastersLeaderboardView::InitializeLeaderboardEntry(season, rank);
}
}  // namespace game
