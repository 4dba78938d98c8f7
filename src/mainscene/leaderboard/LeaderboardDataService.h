#pragma once
#include <memory>

#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class SeasonalLeaderboardData;
}

namespace game {
// The season's lists as the server last sent them. They are kept when the home screen or the game closes, so that the
// player sees them at once the next time.
class LeaderboardDataService final : public Service<LeaderboardDataService, ServiceScopeType::ApplicationScope> {
 public:
  using Data = std::shared_ptr<const pb::SeasonalLeaderboardData>;
  // Null if no lists have ever come.
  Data SeasonalLeaderboardData();
  // The lists are long, so they are written to the database during the next loading screen.
  void SetSeasonalLeaderboardData(const pb::SeasonalLeaderboardData& data);

 private:
  Data _seasonalLeaderboardData;
};
}  // namespace game
