#pragma once
#include <getSeasonalLeaderboardResponseMessage.pb.h>

#include "backend/CommandOf.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/leaderboard/LeaderboardDataService.h"

namespace game {
// Fetches all lists of the running season.
class GetSeasonalLeaderboardCommand final
    : public CommandOf<pb::GET_SEASONAL_LEADERBOARD_MSG, NoBody, pb::GetSeasonalLeaderboardResponseMessage> {
 public:
  explicit GetSeasonalLeaderboardCommand(Callback<> onSuccess)
      : CommandOf({.ScopeIdBound = ServiceScopeType::MainSceneScope}), _onSuccess(std::move(onSuccess)) {}

 private:
  void OnReply(const Answer& answer) override {
    if (!answer.has_data()) return;
    LeaderboardDataService::Instance().SetSeasonalLeaderboardData(answer.data());
    _onSuccess();
    LogManager::LogInfo(LogTag::Leaderboard, "Leaderboard data received and stored in database.");
  }
  // The player keeps seeing the lists that he has.
  void OnFailure(ReplyReason) override {}

  const Callback<> _onSuccess;
};
}  // namespace game
