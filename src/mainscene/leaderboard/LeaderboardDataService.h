#pragma once
#include <memory>

#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class SeasonalLeaderboardData;
}

namespace game {
// The season's lists as the server sent them last. They outlive the home screen and the game, so that the player finds
// them there at once.
class LeaderboardDataService final : public Service<LeaderboardDataService, ServiceScopeType::ApplicationScope> {
 public:
  using Data = std::shared_ptr<const pb::SeasonalLeaderboardData>;
  // Null when none ever came.
  Data SeasonalLeaderboardData();
  // The lists are long: they reach the database behind the next loading screen.
  void SetSeasonalLeaderboardData(const pb::SeasonalLeaderboardData& data);

 private:
  Data _seasonalLeaderboardData;
};
}  // namespace game
