#pragma once
#include <string>

#include "backend/CommandGroup.h"
#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class HallOfFameTeamListMetaData;
class HallOfFameUserListMetaData;
class TeamMetaData;
class TeamsMetaData;
class UserDetailMetaData;
class UsersDetailMetaData;
}  // namespace card::protobuf::messages

namespace game {
// The leaderboards of the month, of players and of teams: fetches them once for each visit of the home screen, hands
// them out, and knows when the next season begins.
class LeaderboardService final : public Service<LeaderboardService, ServiceScopeType::MainSceneScope> {
 public:
  LeaderboardService() { SetLeaderboardResetTime(); }
  void Initialize() { TryUpdateLeaderboardWithStoredData(); }

  // Raised in this order, so that the lists already know the player's own records, which are null if he has none. A
  // list that the server has left out is empty.
  Event<int, const std::string&> OnLocationDataReceived;
  Event<const pb::UserDetailMetaData*> OnUserDataReceived;
  Event<const pb::TeamMetaData*> OnTeamDataReceived;
  Event<const pb::UsersDetailMetaData&> OnUsersGlobalDataReceived, OnUsersLocalDataReceived;
  Event<const pb::HallOfFameUserListMetaData&> OnUserMastersDataReceived;
  Event<const pb::TeamsMetaData&> OnTeamsGlobalDataReceived, OnTeamsLocalDataReceived;
  Event<const pb::HallOfFameTeamListMetaData&> OnTeamsMastersDataReceived;
  // A new season has begun, and its lists can be asked for.
  Event<> OnTimerReset;

  bool DoesLeaderboardDataAvailable() const;
  // Hands out what came last, without asking the server.
  void TryUpdateLeaderboardWithStoredData();
  void AddGetLeaderboardCommand(CommandList& commands);
  void SendGetLeaderboardCommand();

  // Seconds until the season ends.
  int64_t RemainingTime() const;
  // The server is working out the season that has just ended.
  bool IsLeaderboardResetting() const;
  // Called each second after the end of the season. Starts the next season when the pause is over.
  void CheckForLeaderboardReset();

  // The player's country in the server's own numbering; 0 for none.
  int LocationId = 0;
  // Whether the player's team was in the list of teams that was shown last.
  bool UserTeamEntryExistInCurrentLeaderboard = false;

  // Seasons are counted in months; the first one was December 2023.
  static std::string GetSeasonDate(int seasonId);

 private:
  void SetLeaderboardResetTime();

  int64_t _resetTime = 0;  // Unix seconds
  int _resetDuration = 0;  // seconds
};
}  // namespace game
