#include "mainscene/leaderboard/TeamsLeaderboardView.h"

#include <teamsMetaData.pb.h>

#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "mainscene/leaderboard/LeaderboardService.h"

namespace game {
COMPONENT(TeamsGlobalLeaderboardView);
COMPONENT(TeamsLocalLeaderboardView);

// 0 for a player without one.
static int64_t OwnTeamId() {
  return UserPropertiesDao::Instance().TeamId();
}

void TeamsLeaderboardView::RegisterLeaderboardDataUpdate() {
  auto& service = LeaderboardService::Instance();
  auto& list = IsLocal() ? service.OnTeamsLocalDataReceived : service.OnTeamsGlobalDataReceived;
  _own = service.OnTeamDataReceived.Subscribe({this, [this](const pb::TeamMetaData* data) {
    // A team is listed in its own country, wherever its members are.
    const int location = LeaderboardService::Instance().LocationId;
    const bool isHere = location != 0 && data && data->location() == location;
    SetOwnRecord(data && (isHere || !IsLocal()) ? std::optional(*data) : std::nullopt);
  }});
  _list = list.Subscribe({this, [this](const pb::TeamsMetaData& data) {
    UpdateLeaderboardList({data.teams().begin(), data.teams().end()});
  }});
}
void TeamsLeaderboardView::LoadProtoforms() {
  const std::string row = "UI/MainScene/Page/LeaderboardPage/TeamLeaderboardEntry";
  LoadRows(row, row + "Player", row + "PlayerBottom");
}

void TeamsLeaderboardView::UpdateLeaderboardList(std::vector<pb::TeamMetaData> records) {
  RankedLeaderboardView::UpdateLeaderboardList(std::move(records));
  LeaderboardService::Instance().UserTeamEntryExistInCurrentLeaderboard = UserRank > 0;
}
bool TeamsLeaderboardView::IsOwn(const pb::TeamMetaData& record) const {
  return record.teamid() != 0 && record.teamid() == OwnTeamId();
}
std::string TeamsLeaderboardView::GetStanding() const {
  return OwnTeamId() ? RankedLeaderboardView::GetStanding() : "no_team";
}
}  // namespace game
