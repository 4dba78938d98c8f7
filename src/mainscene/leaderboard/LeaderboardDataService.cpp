#include "mainscene/leaderboard/LeaderboardDataService.h"

#include <seasonalLeaderboardData.pb.h>

#include "database/dao/GeneralDao.h"
#include "foundation/scopes/Scenes.h"

namespace game {
LeaderboardDataService::Data LeaderboardDataService::SeasonalLeaderboardData() {
  if (!_seasonalLeaderboardData)
    if (auto stored = GeneralDao::Instance().SeasonalLeaderboardData())
      _seasonalLeaderboardData = std::make_shared<pb::SeasonalLeaderboardData>(std::move(*stored));
  return _seasonalLeaderboardData;
}

void LeaderboardDataService::SetSeasonalLeaderboardData(const pb::SeasonalLeaderboardData& data) {
  _seasonalLeaderboardData = std::make_shared<pb::SeasonalLeaderboardData>(data);
  Scenes::Instance().RegisterLoadingScreenTask(*this, [this] {
    if (!ScopeManager::Instance().IsScopeActive(ServiceScopeType::GeneralDataScope)) return false;
    GeneralDao::Instance().SetSeasonalLeaderboardData(_seasonalLeaderboardData.get());
    return true;
  });
}
}  // namespace game
