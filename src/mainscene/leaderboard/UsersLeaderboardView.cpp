#include "mainscene/leaderboard/UsersLeaderboardView.h"

#include <usersDetailMetaData.pb.h>

#include "engine/scene/ComponentClass.h"
#include "mainscene/leaderboard/LeaderboardService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
COMPONENT(UsersGlobalLeaderboardView);
COMPONENT(UsersLocalLeaderboardView);

void UsersLeaderboardView::RegisterLeaderboardDataUpdate() {
  auto& service = LeaderboardService::Instance();
  auto& list = IsLocal() ? service.OnUsersLocalDataReceived : service.OnUsersGlobalDataReceived;
  _own = service.OnUserDataReceived.Subscribe(
      {this, [this](const pb::UserDetailMetaData* data) { UpdatePlayerScore(data); }});
  _list = list.Subscribe({this, [this](const pb::UsersDetailMetaData& data) {
    UpdateLeaderboardList({data.users().begin(), data.users().end()});
  }});
}
void UsersLeaderboardView::LoadProtoforms() {
  const std::string row = "UI/MainScene/Page/LeaderboardPage/UserLeaderboardEntry";
  LoadRows(row, row + "Player", row + "PlayerBottom");
}

bool UsersLeaderboardView::IsOwn(const pb::UserDetailMetaData& record) const {
  return record.userid() == UserService::Instance().UserId();
}
// Levels that were won since the server made the lists count as well.
void UsersLeaderboardView::UpdatePlayerScore(const pb::UserDetailMetaData* data) {
  if (!data) return SetOwnRecord({});
  pb::UserDetailMetaData own = *data;
  if (own.seasonstartlevel() != -1)
    own.set_levelscore(std::max(0, InventoryService::Instance().CurrentLevel() - own.seasonstartlevel()));
  SetOwnRecord(std::move(own));
}
// The first row stays even without a score, so that somebody leads on the first morning of a season.
void UsersLeaderboardView::RemoveUnranked(std::vector<pb::UserDetailMetaData>& records) const {
  if (records.empty()) return;
  const auto hasNoScore = [this](const auto& record) { return record.levelscore() == 0 && !IsOwn(record); };
  records.erase(std::remove_if(records.begin() + 1, records.end(), hasNoScore), records.end());
}
}  // namespace game
