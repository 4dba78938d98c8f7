#pragma once
#include <teamMemberData.pb.h>

#include "protocol/Messages.h"

namespace card::protobuf::messages {
class TeamData;
}

namespace game {
// What can be learnt from a team's list of members.
class TeamDataUtils {
 public:
  static bool IsLeader(const pb::TeamMemberData& member) { return member.rank() == 1; }
  // Null if nobody leads the team.
  static const pb::TeamMemberData* TeamLeader(const pb::TeamData& team);
  // The levels of all members together.
  static int TeamScore(const pb::TeamData& team);
};
}  // namespace game
