#pragma once
#include <cstdint>
#include <string>

#include "protocol/Messages.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
// What statistics hear of teams.
class TeamAnalytics {
 public:
  // The members and the score are those of the team with the player, and after he has left, those without him.
  static void SendTeamJoinData(int64_t teamId, int joinSource, int memberCount, int score);
  static void SendTeamLeaveData(int64_t teamId, bool isKicked, int memberCount, int score);
  static void SendTeamCreateData(const pb::TeamMetaData& team, int64_t teamId);
  // One record for each thing that has changed.
  static void SendTeamActionData(const pb::TeamMetaData& before, const pb::TeamMetaData& after);
  static void SendTeamActionData(int64_t teamId, const std::string& reason, const std::string& value);
};
}  // namespace game
