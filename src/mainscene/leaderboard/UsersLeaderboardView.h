#pragma once
#include <userDetailMetaData.pb.h>

#include "mainscene/leaderboard/RankedLeaderboardView.h"
#include "protocol/Messages.h"

namespace game {
// The players of the season by the levels that they have won in it.
class UsersLeaderboardView : public RankedLeaderboardView<pb::UserDetailMetaData> {
 protected:
  void RegisterLeaderboardDataUpdate() override;
  void LoadProtoforms() override;
  bool IsOwn(const pb::UserDetailMetaData& record) const override;
  int ScoreOf(const pb::UserDetailMetaData& record) const override { return record.levelscore(); }
  void RemoveUnranked(std::vector<pb::UserDetailMetaData>& records) const override;

 private:
  void UpdatePlayerScore(const pb::UserDetailMetaData* data);
  Subscription _own, _list;
};
class UsersGlobalLeaderboardView final : public UsersLeaderboardView {};
class UsersLocalLeaderboardView final : public UsersLeaderboardView {
 public:
  bool IsLocal() const override { return true; }
};
}  // namespace game
