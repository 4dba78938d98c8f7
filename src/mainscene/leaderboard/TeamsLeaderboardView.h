#pragma once
#include <teamMetaData.pb.h>

#include "mainscene/leaderboard/RankedLeaderboardView.h"
#include "protocol/Messages.h"

namespace game {
// The teams of the season.
class TeamsLeaderboardView : public RankedLeaderboardView<pb::TeamMetaData> {
 public:
  std::string GetStanding() const override;

 protected:
  void RegisterLeaderboardDataUpdate() override;
  void LoadProtoforms() override;
  void UpdateLeaderboardList(std::vector<pb::TeamMetaData> records) override;
  bool IsOwn(const pb::TeamMetaData& record) const override;
  int ScoreOf(const pb::TeamMetaData& record) const override { return record.score(); }

 private:
  Subscription _own, _list;
};
class TeamsGlobalLeaderboardView final : public TeamsLeaderboardView {};
class TeamsLocalLeaderboardView final : public TeamsLeaderboardView {
 public:
  bool IsLocal() const override { return true; }
};
}  // namespace game
