#pragma once
#include <cstdint>
#include <string>

#include "protocol/Messages.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
// Analytics events about teams.
class TeamAnalytics {
 public:
  // The member count and the score include the player when he joins, and no longer when he leaves.
  static void SendTeamJoinData(int64_t teamId, int joinSource, int memberCount, int score);
  static void SendTeamLeaveData(int64_t teamId, bool isKicked, int memberCount, int score);
  static void SendTeamCreateData(const pb::TeamMetaData& team, int64_t teamId);
  // One record for each thing that has changed.
  static void SendTeamActionData(const pb::TeamMetaData& before, const pb::TeamMetaData& after);
  static void SendTeamActionData(int64_t teamId, const std::string& reason, const std::string& value);
};
}  // namespace game
